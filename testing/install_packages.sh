# Sourced by run and test: installs the packages that packages.txt lists and this machine lacks.
missing=$(comm -23 <(sort packages.txt) <(dpkg-query -W -f='${db:Status-Status} ${Package}\n' 2>/dev/null | sed -n 's/^installed //p' | sort))
if [ -n "$missing" ]; then
  echo "Installing packages:" $missing
  asRoot=""
  [ "$(id -u)" = 0 ] || asRoot=sudo
  export DEBIAN_FRONTEND=noninteractive
  $asRoot apt-get update -qq
  $asRoot apt-get install -y -qq --no-install-recommends $missing > /dev/null
fi
