// What has a model, and a picture of it that the designer's tools can take anew.
#pragma once

#include <string>

class Sprite;
class Template;

struct IScreenshotable {
    virtual ~IScreenshotable() = default;
    virtual Sprite* GetIcon() const = 0;
    virtual void SetIcon(Sprite* icon) = 0;
    virtual const Template* GetModel() const = 0;
    virtual std::string GetFileName() const = 0;
};
