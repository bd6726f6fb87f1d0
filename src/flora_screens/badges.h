// The small signs on the screens about plants: a kind with its name, a line, a rank, and ripe or growing.
#pragma once

#include <string_view>
#include <vector>

#include "engine/canvas/button.h"
#include "engine/canvas/label.h"

class FloraData;
class FloraLine;
class FloraRank;
class GameEventData;
class ImageTextPairingButton;
class TranslationData;

// A picture with a name: an ingredient, an outcome, a reward.
class FloraLabelWithBackground : public Component {
public:
    Ref<Image> _icon, _highlight, _background;
    Ref<Image> _background_fill;
    Ref<SceneObject> _count_section;
    Ref<Label> _label, _rank, _count;
    TranslationData* _td_flora = nullptr;
    Ref<Button> _button;
    bool _use_background_fill = false;  // in place of the plain one
    bool _is_blackout = false;          // counts from the next Set on
    NEEDS(_icon, _highlight);

    // Each of these takes off the rank, the count and the colours that it doesn't name.
    void Set(const Sprite* icon, std::string_view name, const Callback<>& on_click);
    void Set(const Sprite* icon, std::string_view name, std::string_view rank, const Callback<>& on_click);
    void Set(const Sprite* icon, std::string_view name, const Color& background_color, const Color& highlight_color,
             const Callback<>& on_click);
    void SetAsEmpty();

    void SetRank(std::string_view rank);
    void ClearRank() { SetRank(""); }
    void SetCount(int count);
    void ClearCount();
    void SetupButton(const Callback<>& on_click);
    void SetBackgroundColor(const Color& color);
    void SetHighlightColor(const Color& color) { _highlight->SetColor(color); }
    void SetBackgroundFill(float fill_amount);
    void SetBlackout(bool blackout) { _is_blackout = blackout; }

    bool IsSetupForFlora(const FloraData* flora_data) const;
};

enum class FloraMaturity { Matured, Juvenile };

struct FloraMaturityInfo {
    FloraMaturity flora_maturity = FloraMaturity::Matured;
    Color color;
    TranslationData* label = nullptr;
};

// "Ripe", or "Ripe: 3".
class FloraMaturityBadge : public Component {
public:
    std::vector<FloraMaturityInfo> _flora_maturity_info;  // one for each maturity that it may show
    FloraMaturity _default_maturity = FloraMaturity::Matured;
    bool _default_show_count = false;
    Ref<Image> _badge_image;
    Ref<Label> _label_text, _count_text;
    NEEDS(_flora_maturity_info, _badge_image, _label_text, _count_text);

    void SetFloraMaturityBadge(FloraMaturity flora_maturity, int count);
    void SetFloraMaturityBadge(FloraMaturity flora_maturity, bool use_count);
    void SetToDefaults();

    // Either badge may be none.
    static void ShowCounts(FloraMaturityBadge* matured_badge, FloraMaturityBadge* juvenile_badge, int all, int matured);

protected:
    void Created() override;

private:
    bool _setup = false;
};

// A badge that opens the journal at what it shows.
class FloraJournalBadge : public Component {
public:
    bool _disable_button = false;
    Color _default_color;
    Ref<ImageTextPairingButton> _content;
    Ref<Image> _background_image;
    GameEventData* _open_flora_journal_to_entry = nullptr;
    NEEDS(_content, _background_image, _open_flora_journal_to_entry);

protected:
    void Show(const Sprite* icon, std::string_view text, const Color& color, const Callback<>& on_click);
};

class FloraLineBadge : public FloraJournalBadge {
public:
    bool _use_dynamic_line_colors = true;
    bool _use_dynamic_line_label = true;
    TranslationData* _td_line = nullptr;  // in place of the line's name

    void Setup(FloraLine* flora_line);
    void Setup(const FloraData* flora_data);
    void OpenFloraJournalToEntry(FloraLine* flora_line);

private:
    FloraLine* _flora_line = nullptr;
};

class FloraRankBadge : public FloraJournalBadge {
public:
    TranslationData* _td_rank = nullptr;
    NEEDS(_td_rank);

    void Setup(FloraRank* flora_rank);
    void Setup(const FloraData* flora_data);
    void OpenFloraJournalToEntry(FloraRank* flora_rank);

private:
    FloraRank* _flora_rank = nullptr;
};
