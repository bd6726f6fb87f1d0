/*
 * Finds the command that was typed, reads its options and turns its outcome into an exit status.
 * Command objects enter themselves in a shared map when they are constructed, and Run looks up the
 * first word there. It then hands the command's work a Call with the options and the two streams.
 * Call converts option texts on request and throws WrongCall for a bad number, which Run answers
 * with the command's help. Table lays out both the help and the results in columns.
 */
#include "workshop/command.h"

#include <algorithm>
#include <cctype>
#include <charconv>
#include <cmath>
#include <sstream>

namespace {

// Created at the first use, because commands are static objects in several files and the order in
// which those are constructed isn't fixed. It keeps bare pointers, so a command must outlive any
// lookup.
std::map<std::string, const Command*>& Commands() {
    static std::map<std::string, const Command*> commands;
    return commands;
}

void ListCommands(std::ostream& out) {
    Table table;
    for (const auto& [name, command] : Commands())
        table.Add({"workshop " + name, command->about});
    table.Add({"workshop COMMAND --help", "tells more of one"});
    out << table;
}

void Explain(const Command& command, std::ostream& out) {
    Table table;
    for (const Command::Option& option : command.options)
        table.Add({"    " + option.name + " " + option.value, option.about});
    out << "workshop " << command.name << ": " << command.about << "\n" << table;
}

std::map<std::string, std::string> ReadOptions(const Command& command, const std::vector<std::string>& words) {
    std::map<std::string, std::string> options;
    // Starts after the command's own name. When an option is given twice, the last value counts.
    for (auto word = words.begin() + 1; word != words.end(); ++word) {
        const auto option = std::ranges::find(command.options, *word, &Command::Option::name);
        if (option == command.options.end())
            throw WrongCall("There is no option " + *word);
        // Steps on to the value and checks for the end before it is read. The next word is taken
        // as it is, even if it looks like an option.
        if (!option->value.empty() && ++word == words.end())
            throw WrongCall(option->name + " needs its " + option->value);
        options[option->name] = option->value.empty() ? "" : *word;
    }
    return options;
}

size_t LettersIn(const std::string& text) {
    // Counts characters and not bytes: in UTF-8 the further bytes of a character have the form
    // 10xxxxxx and are skipped, so "é" counts as 1.
    return std::ranges::count_if(text, [](char byte) { return (byte & 0xC0) != 0x80; });
}

bool IsANumber(const std::string& cell) {
    // Looks at the first character, or the second after a minus, so "12 of 40" passes too. For "-"
    // alone that is the string's closing zero, which is no digit. Empty cells pass, so that gaps
    // don't turn a column of numbers into text.
    return cell.empty() || std::isdigit(static_cast<unsigned char>(cell[cell.front() == '-']));
}

}  // namespace

std::string Call::Text(const std::string& option, const std::string& otherwise) const {
    return Has(option) ? options.at(option) : otherwise;
}

double Call::Number(const std::string& option, double otherwise) const {
    if (!Has(option))
        return otherwise;
    const std::string& text = options.at(option);
    double number = 0;
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
    // The whole text must be used up, so "3x" is refused. "inf" and "nan" can be parsed, and are
    // turned away by isfinite.
    if (error != std::errc() || end != text.data() + text.size() || !std::isfinite(number))
        throw WrongCall(option + " needs a number, not \"" + text + "\"");
    return number;
}

int Call::WholeNumber(const std::string& option, int otherwise, int lowest, int highest) const {
    if (!Has(option))
        return otherwise;
    const double number = Number(option, otherwise);
    // The range is checked before the conversion, so the cast to int can't overflow. "3.0" is
    // accepted and 2.5 is not. The default isn't checked.
    if (number != std::floor(number) || number < lowest || number > highest)
        throw WrongCall(option + " needs a whole number from " + std::to_string(lowest) + " to " +
                        std::to_string(highest));
    return int(number);
}

std::vector<std::string> Call::List(const std::string& option) const {
    std::vector<std::string> items;
    std::istringstream text(Text(option));
    // Spaces before an item are dropped, those after it stay: "a, b" gives "a" and "b". An option
    // that wasn't given yields an empty list.
    for (std::string item; std::getline(text >> std::ws, item, ',');)
        items.push_back(item);
    return items;
}

void Call::Progress(const std::string& what, int done, int all) {
    // Compares the tenths reached now and one step earlier: of 25, step 3 prints since 30/25 is 1
    // and 20/25 is 0. It must be called for each step, or a tenth may go by unseen.
    if (all > 0 && 10LL * done / all != 10LL * (done - 1) / all)
        messages << what << ": " << done << " of " << all << std::endl;
}

Command::Command(std::string name, std::string about, std::vector<Option> options, Work work)
    : name(std::move(name)), about(std::move(about)), options(std::move(options)), work(std::move(work)) {
    // The parameter of the same name has been moved from by now, so the key must be the member.
    // The address is kept, so the object has to stay where it is.
    Commands()[this->name] = this;
}

int Command::Run(const std::vector<std::string>& words, std::ostream& out, std::ostream& messages) {
    const bool wants_help = std::ranges::count(words, "--help") > 0;
    const auto found = words.empty() ? Commands().end() : Commands().find(words.front());
    if (found == Commands().end()) {
        // Help that was asked for is a result and goes to the output; after a wrong call it goes
        // to the messages.
        ListCommands(wants_help ? out : messages);
        return wants_help ? 0 : 2;
    }
    const Command& command = *found->second;
    if (wants_help) {
        Explain(command, out);
        return 0;
    }
    try {
        // Options are read inside the try, so that a wrong one is answered with the command's
        // help. WrongCall must be caught before std::exception, its base.
        Call call{ReadOptions(command, words), out, messages};
        return command.work(call) ? 0 : 1;
    } catch (const WrongCall& wrong) {
        Explain(command, messages << wrong.what() << "\n");
        return 2;
    } catch (const std::exception& failure) {
        messages << failure.what() << "\n";
        return 1;
    }
}

void Table::Add(Row row) {
    // Lets a table without a heading start with no rows, as the constructor passes its empty
    // default through here.
    if (!row.empty())
        rows_.push_back(std::move(row));
}

std::ostream& operator<<(std::ostream& out, const Table& table) {
    struct Column {
        size_t width = 0;
        bool has_numbers = true;
    };
    std::vector<Column> columns;
    for (const Table::Row& row : table.rows_) {
        columns.resize(std::max(columns.size(), row.size()));
        // A heading's words don't make a column of numbers into text. A single row is judged as
        // data.
        const bool is_heading = &row == &table.rows_.front() && table.rows_.size() > 1;
        for (size_t i = 0; i < row.size(); ++i) {
            columns[i].width = std::max(columns[i].width, LettersIn(row[i]));
            columns[i].has_numbers &= is_heading || IsANumber(row[i]);
        }
    }
    for (const Table::Row& row : table.rows_) {
        std::string line;
        for (size_t i = 0; i < row.size(); ++i) {
            const std::string gap(columns[i].width - LettersIn(row[i]), ' ');
            line += (columns[i].has_numbers ? gap + row[i] : row[i] + gap) + "  ";
        }
        // Cuts the padding at the end of the line. If the line is all spaces, the search gives
        // npos, which plus 1 is 0, and the whole line is cleared.
        out << line.erase(line.find_last_not_of(' ') + 1) << "\n";
    }
    return out;
}
