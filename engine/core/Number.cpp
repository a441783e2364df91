/*
 * Writes numbers as text by a format and a culture. Integers and doubles first become the same
 * decimal form, so that rounding and layout work on decimal digits and not on binary fractions.
 * Text then picks the way: a letter with up to two digits is a standard form, any other format is
 * a picture that is split into sections, measured and drawn. Zero is recognised by its lack of
 * digits, so the steps must keep numbers trimmed.
 */
#include "engine/core/Number.h"
#include "engine/core/Format.h"

#include <charconv>
#include <cmath>

namespace kivo {

namespace {

// 0.digits × 10^point, without zeros at either end. Zero has no digits.
struct Decimal {
    bool negative = false;
    // 1234.5 is "12345" with point 4, 0.05 is "5" with point -1, 1500 is "15" with point 4.
    std::string digits;
    int point = 0;

    // Zeros at the end don't change the value, but each one taken from the front moves the point
    // down.
    void Trim() {
        while (digits.ends_with('0'))
            digits.pop_back();
        const std::size_t zeros = std::min(digits.find_first_not_of('0'), digits.size());
        digits.erase(0, zeros);
        point -= static_cast<int>(zeros);
        if (digits.empty())
            point = 0;
    }

    // Rounds half away from zero, as the digits know no sign. `keep` is how many digits stay; if
    // it is negative, the value is below a tenth of the last place and vanishes.
    void Round(int decimals) {
        const int keep = point + decimals;
        if (keep >= static_cast<int>(digits.size()))
            return;
        const bool up = keep >= 0 && digits[keep] >= '5';
        digits.resize(std::max(keep, 0));
        if (up) {
            // Carries through the nines: 9.96 with one decimal keeps "99", which becomes "100"
            // with point 2, that is 10. When no digit stays, as for 0.5 without decimals, the
            // inserted 1 is the whole result.
            int at = keep - 1;
            for (; at >= 0 && digits[at] == '9'; --at)
                digits[at] = '0';
            if (at >= 0)
                ++digits[at];
            else {
                digits.insert(digits.begin(), '1');
                ++point;
            }
        }
        Trim();
    }

    std::string Whole() const { // "" below one
        if (point <= 0)
            return {};
        std::string text = digits.substr(0, point);
        text.resize(point, '0');
        return text;
    }
    // Cuts without rounding, so Round must come first. A negative point stands for zeros before
    // the digits: 0.05 with two decimals gives "05".
    std::string Part(int decimals) const {
        std::string text =
            point < 0 ? std::string(-point, '0') + digits : digits.substr(std::min<std::size_t>(point, digits.size()));
        text.resize(decimals, '0');
        return text;
    }
};

Decimal ToDecimal(std::uint64_t number, bool negative) {
    Decimal decimal{negative, std::to_string(number)};
    decimal.point = static_cast<int>(decimal.digits.size());
    decimal.Trim();
    return decimal;
}

// Expects a finite number. to_chars writes the shortest digits that read back as the same double,
// so 2.675 is "2675" and rounds to 2.68, though its binary value lies slightly below.
Decimal ToDecimal(double number) {
    char text[40];
    const char* end = std::to_chars(text, text + sizeof(text), std::abs(number), std::chars_format::scientific).ptr;
    const std::string_view written(text, end - text);
    const std::size_t e = written.find('e');
    Decimal decimal{std::signbit(number)};
    for (const char c : written.substr(0, e))
        if (c != '.')
            decimal.digits += c;
    // Scientific notation has one digit before its point, this form none: 1234.5 is written
    // 1.2345e+03 and gets point 4.
    decimal.point = std::atoi(std::string(written.substr(e + 1)).c_str()) + 1;
    decimal.Trim();
    return decimal;
}

std::string Grouped(std::string whole, const std::string& separator) {
    // Works from the right, so that an insertion doesn't shift the places still to come.
    for (int at = static_cast<int>(whole.size()) - 3; at > 0; at -= 3)
        whole.insert(at, separator);
    return whole;
}

std::string Fixed(Decimal number, int decimals, const std::string& group, const Culture& culture) {
    number.Round(decimals);
    std::string text = Grouped(number.Whole(), group);
    if (text.empty())
        text = "0";
    if (decimals > 0)
        text += culture.decimal + number.Part(decimals);
    // Asked after rounding: -0.001 with two decimals has no digits left and becomes 0.00 without a
    // sign.
    return number.negative && !number.digits.empty() ? "-" + text : text;
}

// Shows all the digits the number has. From 10^15 on it uses an exponent, one less than the point:
// 1.5e20 has point 21 and ends in E+20.
std::string Plain(const Decimal& number, const Culture& culture) {
    if (number.point > 15 || number.point < -4) {
        std::string text = number.digits.substr(0, 1);
        if (number.digits.size() > 1)
            text += culture.decimal + number.digits.substr(1);
        const int exponent = number.point - 1;
        text += (exponent < 0 ? "E-" : "E+") + std::string(std::abs(exponent) < 10 ? "0" : "") +
            std::to_string(std::abs(exponent));
        return number.negative ? "-" + text : text;
    }
    return Fixed(number, std::max(0, static_cast<int>(number.digits.size()) - number.point), "", culture);
}

std::string Percent(Decimal number, int decimals, const Culture& culture) {
    // Zero must keep point 0, or Whole would write "00" for it.
    number.point += number.digits.empty() ? 0 : 2;
    std::string text = culture.percent;
    std::string digits = Fixed(std::move(number), decimals, culture.group, culture);
    const bool negative = digits.starts_with('-');
    // The culture's pattern needs an 'n' where the number goes; without one `replace` throws. The
    // sign is taken off to stand before the whole pattern.
    text.replace(text.find('n'), 1, digits.substr(negative));
    return negative ? "-" + text : text;
}

// What a picture such as "#,##0.0#" asks for.
struct Picture {
    // "#,##0.0#" gives whole 4, wholeZeros 1, decimals 2 and decimalZeros 1. Places after the
    // first '0' of the whole part, and decimal places before the last '0', count as zeros too,
    // since a number can't have gaps.
    int whole = 0, wholeZeros = 0, decimals = 0, decimalZeros = 0, percents = 0, thousands = 0;
    bool grouped = false;

    explicit Picture(std::string_view text) {
        bool behindPoint = false;
        int commas = 0;
        for (std::size_t at = 0; at < text.size(); ++at) {
            const char c = text[at];
            if (c == '\\')
                ++at;
            else if (c == '\'' || c == '"')
                at = std::min(text.find(c, at + 1), text.size());
            else if (c == '0' || c == '#') {
                if (behindPoint) {
                    ++decimals;
                    if (c == '0')
                        decimalZeros = decimals;
                } else {
                    // A comma groups only if another digit place follows it.
                    grouped |= commas > 0;
                    commas = 0;
                    ++whole;
                    wholeZeros += c == '0' || wholeZeros > 0;
                }
            } else if (c == '.' && !behindPoint) {
                behindPoint = true;
                thousands = commas;
            } else if (c == ',' && whole > 0 && !behindPoint)
                ++commas;
            else if (c == '%')
                ++percents;
        }
        if (!behindPoint)
            thousands = commas; // "0,K": commas behind the last digit divide by a thousand each
    }
};

// One section of a picture is for everything, the second for negative numbers, the third for zero.
struct Sections {
    std::array<std::string_view, 3> texts;
    std::size_t count = 0;
};

// Splits at each ';' that is neither quoted nor behind a backslash; what follows a third one is
// dropped. Draw relies on the check for lone quotes made here.
Sections SectionsOf(std::string_view format) {
    Sections sections;
    std::size_t start = 0;
    for (std::size_t at = 0; at <= format.size(); ++at) {
        const char c = at < format.size() ? format[at] : ';';
        if (c == '\\')
            ++at;
        else if (c == '\'' || c == '"') {
            at = format.find(c, at + 1);
            if (at == std::string_view::npos)
                throw FormatError("a format has a quote without its partner");
        } else if (c == ';' && sections.count < sections.texts.size()) {
            sections.texts[sections.count++] = format.substr(start, at - start);
            start = at + 1;
        }
    }
    return sections;
}

std::string Draw(Decimal number, std::string_view text, const Culture& culture) {
    const Picture picture(text);
    // Each '%' multiplies by 100 and each thousands comma divides by 1000: 1500000 with "0,K" goes
    // from point 7 to 4 and gives 1500K.
    if (!number.digits.empty())
        number.point += 2 * picture.percents - 3 * picture.thousands;
    number.Round(picture.decimals);
    std::string whole = number.Whole();
    if (static_cast<int>(whole.size()) < picture.wholeZeros)
        whole.insert(0, picture.wholeZeros - whole.size(), '0');
    std::string part = number.Part(picture.decimals);
    // Drops zeros that only a '#' asked for: 1234.5 with "0.0#" has "50" and keeps "5".
    while (static_cast<int>(part.size()) > picture.decimalZeros && part.ends_with('0'))
        part.pop_back();

    std::string drawn = number.negative && !number.digits.empty() ? "-" : "";
    int left = picture.whole; // places before the point that are still to come
    std::size_t written = 0, behind = 0;
    bool behindPoint = false;
    for (std::size_t at = 0; at < text.size(); ++at) {
        const char c = text[at];
        if (c == '\\') {
            if (++at < text.size())
                drawn += text[at];
        } else if (c == '\'' || c == '"') {
            const std::size_t end = text.find(c, at + 1);
            drawn += text.substr(at + 1, end - at - 1);
            at = end;
        } else if ((c == '0' || c == '#') && behindPoint) {
            if (behind < part.size())
                drawn += part[behind++];
        } else if (c == '0' || c == '#') {
            // For 1234 with "#,##0" `left` runs 3, 2, 1, 0 and each place writes one digit; with
            // "0" the single place writes all four. The separator comes where the digits still to
            // write are a multiple of three.
            --left; // the first place takes all that have none
            for (; static_cast<int>(whole.size() - written) > left; ++written) {
                if (picture.grouped && written > 0 && (whole.size() - written) % 3 == 0)
                    drawn += culture.group;
                drawn += whole[written];
            }
        } else if (c == '.') {
            if (!behindPoint && !part.empty())
                drawn += culture.decimal;
            behindPoint = true;
        } else if (c != ',')
            drawn += c;
    }
    return drawn;
}

std::string Pictured(Decimal number, std::string_view format, const Culture& culture) {
    const auto [sections, count] = SectionsOf(format);
    if (number.digits.empty() && count > 2)
        return Draw(number, sections[2], culture);
    // This section brings its own sign, so the minus is taken away; if it is empty or missing, the
    // first section is used with a minus in front.
    if (number.negative && !sections[1].empty()) {
        number.negative = false;
        return Draw(number, sections[1], culture);
    }
    return Draw(number, sections[0], culture);
}

std::string Text(const Decimal& number, std::string_view format, const Culture& culture, bool isWhole,
                 std::uint64_t bits) {
    const bool standard = !format.empty() && std::isalpha(static_cast<unsigned char>(format[0])) && format.size() < 4 &&
        format.find_first_not_of("0123456789", 1) == std::string_view::npos;
    if (!format.empty() && !standard)
        return Pictured(number, format, culture);
    // The test for `standard` leaves only digits here; -1 means none were given.
    const int places = format.size() > 1 ? *ParseNumber<int>(format.substr(1)) : -1;
    const char letter = format.empty() ? 'G' : static_cast<char>(std::toupper(static_cast<unsigned char>(format[0])));
    switch (letter) {
    case 'N':
        return Fixed(number, places < 0 ? 2 : places, culture.group, culture);
    case 'F':
        return Fixed(number, places < 0 ? 2 : places, "", culture);
    case 'P':
        return Percent(number, places < 0 ? 2 : places, culture);
    case 'R':
    case 'G':
        return isWhole ? Fixed(number, 0, "", culture) : Plain(number, culture);
    case 'D':
        if (isWhole) {
            // Only the digits are padded, the sign comes on top: -5 with "D3" gives -005.
            const std::string digits = number.Whole().empty() ? "0" : number.Whole();
            return (number.negative ? "-" : "") +
                std::string(std::max(0, places - static_cast<int>(digits.size())), '0') + digits;
        }
        break;
    case 'X':
        if (isWhole) {
            // Negative numbers show their 64-bit two's complement, so -1 with "x" gives sixteen f.
            char text[20];
            std::string digits(text, std::to_chars(text, text + sizeof(text), bits, 16).ptr);
            digits.insert(0, std::max(0, places - static_cast<int>(digits.size())), '0');
            return format[0] == 'X' ? Culture::Invariant().ToUpper(digits) : digits;
        }
    }
    throw FormatError("numbers know no format \"" + std::string(format) + "\"");
}

}

std::string NumberText(std::int64_t number, std::string_view format, const Culture& culture) {
    const std::uint64_t bits = static_cast<std::uint64_t>(number);
    // Negated as unsigned, since the smallest int64 has no positive counterpart.
    return Text(ToDecimal(number < 0 ? 0 - bits : bits, number < 0), format, culture, true, bits);
}
std::string NumberText(std::uint64_t number, std::string_view format, const Culture& culture) {
    return Text(ToDecimal(number, false), format, culture, true, number);
}
std::string NumberText(double number, std::string_view format, const Culture& culture) {
    // NaN and the infinities have no digits for ToDecimal, so they are answered first, whatever
    // the format.
    if (std::isnan(number))
        return "NaN";
    if (std::isinf(number))
        return number < 0 ? "-∞" : "∞";
    return Text(ToDecimal(number), format, culture, false, 0);
}

}
