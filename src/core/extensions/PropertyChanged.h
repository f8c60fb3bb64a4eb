#pragma once

// Says which property of an object has changed, and to which value. A handler that serves objects of several classes
// takes its events as this base class.
class IPropertyChangedEventArgs {
public:
    explicit IPropertyChangedEventArgs(std::string name) : PropertyName(std::move(name)) {}
    virtual ~IPropertyChangedEventArgs() = default;

    const std::string PropertyName;
    Value PropertyValue() const { return LooseValue(); }

private:
    virtual Value LooseValue() const = 0;
};

// A changed property with the types of its owner and value. The value may be given at once, or computed when it is
// first read.
template <class Source, class T>
class PropertyChangedEventArgsEx : public IPropertyChangedEventArgs {
public:
    PropertyChangedEventArgsEx(Source& sender, std::string name, T value)
        : IPropertyChangedEventArgs(std::move(name)), Sender(sender), propertyValue(std::move(value)) {}
    PropertyChangedEventArgsEx(Source& sender, std::string name, std::function<T(Source&)> getValue)
        : IPropertyChangedEventArgs(std::move(name)), Sender(sender), getPropertyValue(std::move(getValue)) {}

    Source& Sender;

    const T& PropertyValue() const {
        if (!propertyValue) propertyValue = getPropertyValue(Sender);
        return *propertyValue;
    }

private:
    Value LooseValue() const override { return PropertyValue(); }

    std::function<T(Source&)> getPropertyValue;
    mutable std::optional<T> propertyValue;
};

namespace NotifyPropertyChanged_Extensions {

// Sets the field to `newValue`. If that changes it, calls the handler with the event, or with `source` and the event if
// the handler takes both.
template <class Source, class T, class Handler>
void SetPropertyValue(Source& source, T& propertyField, const T& newValue, std::string name, const Handler& handler) {
    if (propertyField == newValue) return;
    propertyField = newValue;
    const PropertyChangedEventArgsEx<Source, T> news(source, std::move(name), newValue);
    if constexpr (std::invocable<const Handler&, decltype(news)&>)
        handler(news);
    else
        handler(source, news);
}

}  // namespace NotifyPropertyChanged_Extensions
