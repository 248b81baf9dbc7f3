#!/usr/bin/env bash
# Builds the app as the arguments say. Expo calls Node.js 20 outdated at each build, and builds with it all the same.
set -euo pipefail
cd "$(dirname "$0")/.."
CI=1 EXPO_NO_TELEMETRY=1 npx expo export "$@" 2> >(grep -vE 'Node\.js .* is outdated|nodejs\.org/en/download' >&2)
