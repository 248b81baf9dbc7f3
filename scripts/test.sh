#!/usr/bin/env bash
# Runs every check: packages, types, lint, unit tests, builds and end-to-end tests. Works from a fresh clone.
set -euo pipefail
cd "$(dirname "$0")/.."
mkdir -p out

step() {
  local title=$1 start=$SECONDS
  shift
  echo "== $title"
  "$@"
  echo "== $title: $((SECONDS - start)) s"
}

step 'Packages' bash scripts/install.sh
step 'Types' npx tsc
step 'Lint' npm run --silent lint
step 'Tests' npx jest --ci
step 'Phone apps' env EXPO_PUBLIC_KESTRAVA_STORE_KEY=0123456789abcdef \
  bash scripts/export.sh --platform android --platform ios --output-dir out/phones
step 'Web app and journeys' npm run --silent journeys
