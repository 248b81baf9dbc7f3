#!/usr/bin/env bash
# From a fresh clone to the practice brokerage with the app in the browser: installs, builds and starts.
set -euo pipefail
cd "$(dirname "$0")/.."
bash scripts/buildWeb.sh dist
exec npx tsx practice/main.ts
