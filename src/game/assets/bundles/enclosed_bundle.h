#pragma once
#include "engine/crypto/rsa.h"

// The bundles of tables and texts contain only another bundle, encrypted and signed. The keys are settings.

// Whether the bundle of this name comes enclosed.
bool isEnclosed(std::string_view bundleName);
// What the text asset in the envelope is called: "textres" for prefab/textres.
std::string enclosedAssetName(std::string_view bundleName);

// The inner bundle. None, with the reason in the log, when the bytes are damaged or signed by somebody else.
std::optional<std::string> DecryptAssetBundle(ByteView encryptedBinary, std::string_view reportName);
// For the packer, which alone has the private key.
Bytes encloseAssetBundle(ByteView innerBundle, const RsaKey& signingKey);
