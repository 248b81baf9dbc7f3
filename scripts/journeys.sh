#!/usr/bin/env bash
# Runs the end-to-end tests in a real browser: all of them, or the given files. They use their own build, which has the
# gallery of components, so the build for `npm start` stays as it is.
set -euo pipefail
cd "$(dirname "$0")/.."
export WEB_APP=${WEB_APP:-out/journeys}
bash scripts/buildWeb.sh "$WEB_APP" gallery
bash scripts/browser.sh
[ $# -gt 0 ] || set -- e2e/*.test.ts
exec npx tsx --test "$@"
