#pragma once
#include <string>
#include <string_view>

// Addresses as servers, bundles and share links use them (RFC 3986). Nothing is decoded or tidied unless asked for.

// Has a scheme and holds only characters that an address may hold.
bool isAbsoluteAddress(std::string_view address);

// "http", "https", "file" and so on, in lower case; empty when there is none.
std::string schemeOf(std::string_view address);

// Scheme, host and port: what one queue of transfers belongs to.
std::string serverOf(std::string_view address);

// For the log: queries carry tokens, and some addresses a name and a password.
std::string withoutSecrets(std::string_view address);

// The "file:" address of a path.
std::string fileAddress(const std::string& path);
std::string pathOfFile(std::string_view fileAddress);

// What the reference means when it stands in a document at `base`. To land below a folder, the base must end in "/".
std::string resolveAddress(std::string_view base, std::string_view reference);

// Escape all but letters, digits and "-", "_", ".", "~". A blank becomes "+" in form data, "%20" elsewhere.
std::string escapeForm(std::string_view text);
std::string escapeAddress(std::string_view text);

// Undoes the percent signs. A "+" stays one unless the text comes out of a form.
std::string unescape(std::string_view text, bool plusIsBlank = false);
