#pragma once
#include <functional>
#include <string>

// Tells that a property of something has changed. Its value may be given at once, or worked out when it is first
// asked for.
template <class Source, class T>
class PropertyChangedEventArgsEx {
public:
    PropertyChangedEventArgsEx(Source& sender, std::string name, T value)
        : Sender(sender), PropertyName(std::move(name)), propertyValue(std::move(value)) {}
    PropertyChangedEventArgsEx(Source& sender, std::string name, std::function<T(Source&)> getValue)
        : Sender(sender), PropertyName(std::move(name)), getPropertyValue(std::move(getValue)) {}

    Source& Sender;
    const std::string PropertyName;

    const T& PropertyValue() const {
        if (!propertyValue) propertyValue = getPropertyValue(Sender);
        return *propertyValue;
    }

private:
    std::function<T(Source&)> getPropertyValue;
    mutable std::optional<T> propertyValue;
};

namespace NotifyPropertyChanged_Extensions {

// Sets the field, and tells of a real change. The handler takes the news, or the source and the news.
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
