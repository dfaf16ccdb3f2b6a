#!/usr/bin/env bash
# Runs a command with DATABASE_URL set to a new PostgreSQL server, which is stopped when the command ends. Installs
# PostgreSQL from the system's packages if it is missing.
set -euo pipefail

bin() { ls -d /usr/lib/postgresql/*/bin 2>/dev/null | sort -V | tail -n 1; }
if [ -z "$(bin)" ]; then
  apt-get update -qq
  DEBIAN_FRONTEND=noninteractive apt-get install -yqq postgresql >/dev/null
fi
bin=$(bin)

folder=$(mktemp -d)
as_owner=()
if [ "$(id -u)" = 0 ]; then # the server refuses to run as root
  chown postgres "$folder"
  as_owner=(runuser -u postgres --)
fi
port=${POSTGRES_PORT:-54329}
cd "$folder"
"${as_owner[@]}" "$bin/initdb" -D "$folder/data" -U vorlen --auth=trust -E UTF8 --locale=C.UTF-8 >/dev/null
"${as_owner[@]}" "$bin/pg_ctl" -D "$folder/data" -o "-p $port -k $folder -c listen_addresses=127.0.0.1 -c max_connections=300" -w start >/dev/null
trap '"${as_owner[@]}" "$bin/pg_ctl" -D "$folder/data" -m immediate stop >/dev/null; rm -rf "$folder"' EXIT
cd "$OLDPWD"
DATABASE_URL="postgres://vorlen@127.0.0.1:$port/postgres" "$@"
