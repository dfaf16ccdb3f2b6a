#!/usr/bin/env bash
# Runs a command on a virtual display, with WEBKIT_DRIVER set to the driver of WebKit, the browser engine of iPhones.
# Installs both from the system's packages if they are missing.
set -euo pipefail

if ! { command -v WebKitWebDriver && command -v xvfb-run; } >/dev/null; then
  apt-get update -qq
  DEBIAN_FRONTEND=noninteractive apt-get install -yqq webkit2gtk-driver xvfb >/dev/null
fi
WEBKIT_DRIVER=$(command -v WebKitWebDriver) xvfb-run --auto-servernum "$@"
