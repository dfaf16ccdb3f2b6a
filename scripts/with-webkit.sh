#!/usr/bin/env bash
# Runs a command on a screen of its own, with WEBKIT_DRIVER set to what drives WebKit, the engine of every iPhone.
# Installs the system's packages where there are none.
set -euo pipefail

if ! { command -v WebKitWebDriver && command -v xvfb-run; } >/dev/null; then
  apt-get update -qq
  DEBIAN_FRONTEND=noninteractive apt-get install -yqq webkit2gtk-driver xvfb >/dev/null
fi
WEBKIT_DRIVER=$(command -v WebKitWebDriver) xvfb-run --auto-servernum "$@"
