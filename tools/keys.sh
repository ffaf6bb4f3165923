#!/usr/bin/env bash
# Makes a new set of development keys: public halves and shared keys at the end of content/settings.yaml, private halves
# in content/development-keys.yaml, which only the packer and the test server read.
set -euo pipefail
CDPATH='' cd "$(dirname "$0")/../content"

letters() { openssl rand -base64 400 | tr -dc 'A-Za-z0-9' | head -c "$1"; }
base64_line() { openssl base64 -A; }

keys=$(mktemp -d)
trap 'rm -rf "$keys"' EXIT
openssl genpkey -quiet -algorithm RSA -pkeyopt rsa_keygen_bits:1024 -out "$keys/login"
# The bundle key travels as XML with a one-byte exponent.
openssl genpkey -quiet -algorithm RSA -pkeyopt rsa_keygen_bits:1024 -pkeyopt rsa_keygen_pubexp:17 -out "$keys/bundles"
modulus=$(openssl rsa -in "$keys/bundles" -noout -modulus | cut -d= -f2 | basenc -d --base16 | base64_line)

sed -i '/^# Keys/,$d' settings.yaml
cat >> settings.yaml <<END
# Keys, made by tools/keys.sh. Whatever is changed here must also be known to the servers and in the packed bundles.
# Salts of the signatures of front-end requests (9 characters) and of commands (17).
frontend_md5_salt: "$(letters 9)"
md5_salt: "$(letters 17)"
# The guest login is encrypted with this key: Base64 of its DER form, 1024 bits.
rsa_public_key: "$(openssl pkey -in "$keys/login" -pubout -outform DER | base64_line)"
# DES: a key text of 8 characters; 8 bytes.
des_key: "$(letters 8)"
des_iv: "$(openssl rand -hex 8)"
# Name lists are scrambled with this byte (1 to 255).
xor_bit: $((RANDOM % 255 + 1))
# Signs the file-info table of each bundle location: 16 bytes.
asset_bundle_info_key_phrase: "$(openssl rand -hex 16)"
# Enclosed bundles: AES key of 32 bytes, its vector of 16, and the key that checks their signature.
encrypt_key: "$(openssl rand -hex 32)"
encrypt_iv: "$(openssl rand -hex 16)"
encrypt_asym_key: "<RSAKeyValue><Modulus>$modulus</Modulus><Exponent>EQ==</Exponent></RSAKeyValue>"
END

cat > development-keys.yaml <<END
# Private halves of the development keys in settings.yaml, made by tools/keys.sh. Read by the packer and the test server
# only; never part of a build. Base64 of the PKCS#1 DER form.
rsa_private_key: "$(openssl rsa -in "$keys/login" -traditional -outform DER 2> /dev/null | base64_line)"
encrypt_asym_private_key: "$(openssl rsa -in "$keys/bundles" -traditional -outform DER 2> /dev/null | base64_line)"
END
