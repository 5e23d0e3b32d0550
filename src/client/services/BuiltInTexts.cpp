#include "client/services/BuiltInTexts.h"

#include "client/services/LocalizationHelper.h"
#include "framework/localization/LocalizationManager.h"

namespace client {

namespace {

struct Languages {
    std::string_view chinese;
    std::string_view english;
};

constexpr Languages Texts[] = {
    {"瞌睡镇", "Nodford"},
    {"开始", "Start"},
    {"退出", "Quit"},
    {"继续", "Go on"},
    {"同意", "Agree"},
    {"确认", "OK"},
    {"提示", "Please note"},
    {"清除数据", "Clear data"},
    {"睡前说明", "Before you fall asleep"},
    {"游戏会在这台设备上保存设置和进度，并把它们发给你连接的服务器。你同意吗？",
     "The game keeps your settings and progress on this device, and sends them to the server that you play on. "
     "Is that all right with you?"},
    {"你已切换账号，请重新登录", "You have switched accounts. Please log in again."},
    {"重试", "Retry"},
    {"先离开", "Leave"},
    {"服务器没能记下这一夜。可以重试，也可以先回大厅：下次登录时从上一个存档点继续。",
     "The server couldn't record this night. Try again, or leave for the hall: "
     "you can go on from your last save when you next log in."},
    {"服务器没能记下这次成绩。可以重试，也可以先回大厅：成绩留在这台设备上，下次登录时再交。",
     "The server couldn't record this result. Try again, or leave for the hall: "
     "the result stays on this device, and is sent again when you next log in."},
    {"服务器没能开始新的一次挑战。可以重试；离开的话，成绩就停在上一次。",
     "The server couldn't start the new attempt. Try again, or leave: your result then stays as it is."},
    {"上次没交上的成绩记下了", "Your last result has now been recorded"},
    {"上次的成绩还没交上。先重新登录，把它交了再开始？",
     "Your last result here hasn't been recorded yet. Log in again to send it first?"},
    {"上次在这里的一夜还没走完。重新登录就能继续；重新开始的话，它就没了。",
     "Your last night here isn't over yet. Log in again to go on with it, or start a new one in its place."},
    {"得分交上之前，这一轮就结束了，所以这次的得分不算数",
     "The round ended before your score could be recorded, so it doesn't count"},
    {"断线了，可以继续打", "Connection lost. You can fight on"},
    {"缺少中文字体，这次只能显示英文。请安装一种中文字体，再打开游戏。",
     "There is no Chinese font, so the game can only be shown in English. Please install one (fonts-noto-cjk)."},
    {"找不到字体。请安装一种中文字体，再打开游戏。",
     "No font was found. Please install one (fonts-noto-cjk), and start the game again."},
    {"游戏数据缺失或损坏。请重新安装游戏。", "Data of the game are missing or broken. Please install the game again."},
    {"游戏画面文件缺失或损坏。请重新安装游戏。",
     "The game's screens are missing or broken. Please install the game again."},
    {"不知道服务器的地址。请重新安装游戏。", "The server's address isn't known. Please install the game again."},
    {"无法写入 {0}，这次的设置不会被保存。", "{0} can't be written to: what you change now won't be kept."},
    {"无法写入 {0}。如果退出游戏时还是这样，这个新玩家和全部进度都会丢失。",
     "{0} can't be written to. If that is still so when you close the game, this new player and all progress are "
     "lost."},
    {"记录这台设备玩家的文件损坏了，所以从新玩家开始。旧文件在 {0}。如果有它的备份，请退出游戏，用备份替换 device_id。",
     "The file that says who plays on this device is damaged, so a new player begins. The old file is now {0}. "
     "If you have a copy from before, close the game and put it in place of device_id."},
    {"广告准备中，请稍后再来！", "No advert is ready yet. Please try again later!"},
    {"邮箱地址已复制到剪贴板", "The address was copied to the clipboard"},
    {"取消", "Cancel"},
    {"支付", "Pay"},
    {"测试购买", "Test Purchase"},
    {"{0}：¥{1}\n这是测试购买，不会扣款。", "{0}: ¥{1}\nThis is a test purchase. No money is charged."},
    {"这是测试用的用户中心。要绑定这个账号吗？", "This is a test user centre. Bind this account?"},
    {"这是测试用的平台。发行商的协议页面会在这里打开。",
     "This is a test platform. The publisher's page would open here."},
    {"已复制", "Copied"},
    {"分享码已复制，快发给好友吧。", "The share code is copied. Send it to a friend."},
    {"确定", "OK"},
    {"{0}分{1}秒", "{0} min {1} s"},
    {"回放记录错误，无法播放", "This replay can't be played"},
    {"神秘代码输入有误，无法查看回放", "That share code doesn't work"},
    {"没有保存图片的权限", "The game may not save pictures here"},
    {"图片已保存到 {0}", "The picture is in {0}"},
    {"图片没能保存", "The picture couldn't be saved"},
    {"需要下载完所有内容才能进入游戏", "Everything has to be downloaded before you can play"},
    {"未输入建议内容", "Write your suggestion first"},
    {"限制500字以内", "No more than 500 letters, please"},
    {"感谢反馈！", "Thank you for your suggestion!"},
    {"还没有能换的，先升阶吧", "Nothing to swap yet. Ascend something first"},
};

} // namespace

std::string TextOf(BuiltInText text) {
    const framework::SystemLanguage language = framework::LocalizationManager::HasInstance()
                                                   ? framework::LocalizationManager::Instance().CurLanguage()
                                                   : framework::GetSystemLanguage();
    const Languages& both = Texts[static_cast<size_t>(text)];
    return std::string(LocalizationHelper::IsChinese(language) ? both.chinese : both.english);
}

std::string BothTextsOf(BuiltInText text) {
    const Languages& both = Texts[static_cast<size_t>(text)];
    return std::string(both.english) + "\n\n" + std::string(both.chinese);
}

} // namespace client
