#pragma once

// The star in the window of a node: lit while its tile is a favourite.
class CollectionMono : public Component {
public:
    void InitPoint(const Ref<Msg::WorldNodeData>& node);
    void ShareTo() { OfferToKeep(NodeData); }
    static void ShowStar(const Handle<Image>& star, const Msg::WPoint& place);
    // Opens the window for a new favourite. If the place is already a favourite, shows a notice instead.
    static void OfferToKeep(const Ref<Msg::WorldNodeData>& node);
    static void OfferToKeep(const Ref<Msg::WPoint>& emptyTile);

    void OnCreate() override;

private:
    BOUND(CollectionMono)
    void UpdateCollection();

    Handle<Image> collectionBg;
    Ref<Msg::WorldNodeData> NodeData;
};
