# Sourced by run and test with a preset and its build folder: installs the packages that packages.txt lists and this
# machine lacks, and configures the folder.
missing=$(comm -23 <(sort packages.txt) <(dpkg-query -W -f='${db:Status-Status} ${Package}\n' 2>/dev/null | sed -n 's/^installed //p' | sort))
if [ -n "$missing" ]; then
  echo "Installing packages:" $missing
  apt="env DEBIAN_FRONTEND=noninteractive apt-get -qq -o DPkg::Lock::Timeout=600"
  [ $EUID = 0 ] || apt="sudo $apt"
  $apt update || true  # a source that somebody added may be dead
  $apt install -y --no-install-recommends $missing > /dev/null || {
    echo "That failed. Run as root: apt-get update; apt-get install --no-install-recommends" $missing >&2
    exit 1
  }
fi

other=$(find "$2" -maxdepth 1 ! -user $EUID ! -writable -printf %u -quit 2> /dev/null) || true
if [ -n "$other" ]; then
  echo "$PWD/$2 belongs to $other. To make it yours: sudo chown -R $(id -un) ${PWD@Q}/$2" >&2
  exit 1
fi
# Where the folder was moved or copied, this link leads elsewhere: all is built anew, and the user's files stay.
if ! [ "$2/Vek_annotate.resources" -ef annotate/resources ]; then
  rm -rf "$2"/{build.ninja,vek,CMakeFiles,CMakeCache.txt}
fi
[ -f "$2/build.ninja" ] || cmake --preset "$1" > /dev/null
