// The workshop is one program with a command for each of the designer's tools. A command enters itself:
//
//     const Command seeds("seeds", "tries seeds for a world's map",
//                         {{"--world", "KEY", "world_1 if it isn't said"}, {"--write", "", "keeps the best one"}},
//                         [](Call& call) {
//                             Table table({"seed", "trees"});
//                             ...
//                             call.out << table;
//                             return is_in_order;
//                         });
//
// It changes files only when it is told to. What it throws is shown as its failure.
#pragma once

#include <functional>
#include <map>
#include <ostream>
#include <stdexcept>
#include <string>
#include <vector>

// What was typed makes no sense. The command's help is shown with it.
struct WrongCall : std::runtime_error {
    using std::runtime_error::runtime_error;
};

// One run of a command.
struct Call {
    bool Has(const std::string& option) const { return options.contains(option); }
    std::string Text(const std::string& option, const std::string& otherwise = {}) const;
    double Number(const std::string& option, double otherwise) const;
    int WholeNumber(const std::string& option, int otherwise, int lowest, int highest) const;
    // Of what has commas between.
    std::vector<std::string> List(const std::string& option) const;
    // Of long work: a line for each tenth of it.
    void Progress(const std::string& what, int done, int all);

    std::map<std::string, std::string> options;
    std::ostream& out;       // the results
    std::ostream& messages;  // progress and faults
};

struct Command {
    struct Option {
        std::string name;
        std::string value;  // what follows it, as the help calls it; empty when nothing does
        std::string about;
    };
    // Whether it found all in order.
    using Work = std::function<bool(Call&)>;

    Command(std::string name, std::string about, std::vector<Option> options, Work work);

    // With the words after the program's name. The status is 0, 1 for a fault or a failure, or 2 for a wrong call.
    static int Run(const std::vector<std::string>& words, std::ostream& out, std::ostream& messages);

    std::string name, about;
    std::vector<Option> options;
    Work work;
};

// Rows under a heading, with each column as wide as it needs to be. A column of numbers stands flush right.
class Table {
public:
    using Row = std::vector<std::string>;

    explicit Table(Row heading = {}) { Add(std::move(heading)); }
    void Add(Row row);

    friend std::ostream& operator<<(std::ostream& out, const Table& table);

private:
    std::vector<Row> rows_;
};
