#pragma once

#include <string>

/// What the error says that the call raises; empty when it raises none. Other kinds of errors are not caught.
template <typename Error, typename Call>
std::string ErrorOf(Call&& call) {
    try {
        call();
    } catch (const Error& error) {
        return error.what();
    }
    return {};
}
