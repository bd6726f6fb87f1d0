// For developers: gives and takes any amount of one currency.
#pragma once

#include "engine/canvas/button.h"
#include "engine/canvas/text_input.h"

class Currency;

class DebugCurrencyButton : public Component {
public:
    Currency* _currency = nullptr;
    Ref<Button> _set, _adjust, _set_max, _boost;
    Ref<TextInput> _input_field;
    Ref<TextInput> _input_field_max;

    void Set();
    void SetMax();
    void Adjust();  // by the number, which may be negative
    void Boost();   // more than anybody needs

protected:
    void Started() override;

private:
    // False, with a warning when nothing is typed.
    bool Read(const TextInput& field, double& number) const;
};
