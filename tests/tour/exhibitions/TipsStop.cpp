#include "tests/tour/Tour.h"
#include "ui/tips/AttributeTipsMask.h"
#include "ui/windows/UIManager.h"

// Tips stay on the screen, wherever the thing is that they explain.
TOUR_STOP(Tips) {
    tour.Start();
    const auto corners = Template::Parse(R"(<object fill="0">
        <UIMaskManager/>
        <image name="upper left" left="20" top="20" size="90" sprite="ui_icon/RSS_ico_R1"><AttributeTipsMask/></image>
        <image name="upper right" right="20" top="20" size="90" sprite="ui_icon/RSS_ico_R2"><AttributeTipsMask/></image>
        <image name="lower left" left="20" bottom="20" size="90" sprite="ui_icon/RSS_ico_R3"><AttributeTipsMask/></image>
        <image name="lower right" right="20" bottom="20" size="90" sprite="ui_icon/RSS_ico_R4"><AttributeTipsMask/></image>
        </object>)",
                                         "corners.xml")
                             ->Instantiate(UIManager::GetMenuRoot());
    for (const char* corner : {"upper left", "upper right", "lower left", "lower right"}) {
        corners->FindInside(corner)->GetComponent<AttributeTipsMask>()->UpdateUiDatas(
            {"Metal is dug in mines. What lies above the protected amount can be taken by those who win a battle "
             "here."});
        tour.Wait(1);
        tour.TakePicture(std::string("a tip at the ") + corner);
        tour.Tap(Vector2(960, 540));
        tour.WaitUntilGone("AttributeDesc");
    }
    corners->Destroy();
}
