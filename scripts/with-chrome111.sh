#!/usr/bin/env bash
# Runs a command with CHROMIUM set to Chrome 111, one of the oldest supported browsers. Downloads the browser if
# necessary. Its package is not a dependency of the project because it only works on Linux.
set -euo pipefail

folder=$(dirname "$(realpath "$0")")/../node_modules/.cache/chrome111
if [ ! -x "$folder/start" ]; then
  mkdir -p "$folder"
  npm pack --silent --pack-destination "$folder" @sparticuz/chromium@111.0.0 >/dev/null
  tar -xzf "$folder"/*.tgz -C "$folder" --strip-components=2 package/bin
  for file in chromium swiftshader.tar aws.tar; do
    node -e "process.stdin.pipe(require('zlib').createBrotliDecompress()).pipe(process.stdout)" <"$folder/$file.br" >"$folder/$file"
  done
  for file in swiftshader aws; do tar -xf "$folder/$file.tar" -C "$folder"; done
  rm "$folder"/*.{tgz,br,tar}
  chmod +x "$folder/chromium"
  cat >"$folder/start" <<'END'
#!/usr/bin/env bash
here=$(dirname "$0")
export LD_LIBRARY_PATH=$here/lib:$here
exec "$here/chromium" --no-sandbox --no-zygote --in-process-gpu --use-gl=angle --use-angle=swiftshader --ignore-gpu-blocklist "$@"
END
  chmod +x "$folder/start"
fi
CHROMIUM=$(realpath "$folder/start") "$@"
