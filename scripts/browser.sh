#!/usr/bin/env bash
# Checks that the end-to-end tests have a Chromium ($CHROMIUM or the system's). As root on Debian, installs one.
set -euo pipefail
if [ -x "${CHROMIUM:-/usr/bin/chromium}" ]; then exit 0; fi
if [ "$(id -u)" != 0 ] || ! command -v apt-get > /dev/null; then
  echo 'The journeys need Chromium: install it, or name it in CHROMIUM.' >&2
  exit 1
fi
apt-get update -qq
DEBIAN_FRONTEND=noninteractive apt-get install -y -qq --no-install-recommends chromium fonts-noto-core
