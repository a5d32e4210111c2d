/*
 * Shows the settings menu as one card of rows and decides which rows appear and what a press does.
 * Rows that lead to a page, another sheet or the sign-out dialog go through `closeThen`, as does
 * the sandbox switch: it hands the action to `useAfterClosing` and asks the parent to close the
 * menu. The stored switches and the update check act at once and leave the menu open. The parent
 * owns the open state and supplies the functions that open the other sheets.
 */
import { type Href, useRouter } from "expo-router";
import ArrowLeftRight from "lucide-react-native/icons/arrow-left-right";
import Bell from "lucide-react-native/icons/bell";
import CircleQuestionMark from "lucide-react-native/icons/circle-question-mark";
import CircleUserRound from "lucide-react-native/icons/circle-user-round";
import CodeXml from "lucide-react-native/icons/code-xml";
import CreditCard from "lucide-react-native/icons/credit-card";
import FlaskConical from "lucide-react-native/icons/flask-conical";
import Info from "lucide-react-native/icons/info";
import LogOut from "lucide-react-native/icons/log-out";
import MessageSquare from "lucide-react-native/icons/message-square";
import Palette from "lucide-react-native/icons/palette";
import RefreshCw from "lucide-react-native/icons/refresh-cw";
import Signal from "lucide-react-native/icons/signal";
import Sparkles from "lucide-react-native/icons/sparkles";
import TrendingUp from "lucide-react-native/icons/trending-up";
import Warehouse from "lucide-react-native/icons/warehouse";
import { useState } from "react";
import { usePermissions, useRouteAccess } from "@/core/access/permission-checks";
import { useAuth } from "@/core/session/auth-store";
import { useBusinessStore } from "@/core/session/business-store";
import { useSettingsStore } from "@/core/settings-store";
import { businessDisplayName } from "@/domain/sandbox/businesses";
import { SANDBOX_COPY } from "@/domain/sandbox/sandbox-copy";
import { useSandboxToggle } from "@/features/sandbox/use-sandbox-switch";
import { useReferenceRates } from "@/money/live-prices";
import { useAdminProfile } from "@/records/account/api";
import { haptic } from "@/ui/haptic";
import { AppSheet } from "@/ui/sheet/app-sheet";
import { useAfterClosing } from "@/ui/sheet/use-after-closing";
import { SettingsCard } from "../kit/card";
import { SignOutDialog } from "../profile/sign-out-dialog";
import { MenuItem, MenuToggle } from "./menu-rows";
import { useBusinessList } from "./use-business-list";
import { useUpdateCheck } from "./use-update-check";

/**
 * The openers are optional. If one is left out, its row can still appear, and pressing it then
 * just closes the menu.
 */
type SettingsBottomSheetProps = {
  isOpen: boolean;
  onOpenChange: (open: boolean) => void;
  onOpenTheme?: () => void;
  onOpenSkills?: () => void;
  onOpenManufacturerInventory?: () => void;
  onOpenSms?: () => void;
  onOpenRates?: () => void;
};

/** The app's settings menu. A row that leads elsewhere closes the sheet first. */
export function SettingsBottomSheet({ isOpen, onOpenChange, ...openers }: SettingsBottomSheetProps) {
  const router = useRouter();
  const afterClosing = useAfterClosing(isOpen);
  // The dialog is rendered beside the sheet, not inside it, and its state is kept out here, so it
  // can show after the menu has closed.
  const [asksToSignOut, setAsksToSignOut] = useState(false);
  // Called here and not in a row, so that `isChecking` outlasts the closing of the menu. If the
  // user opens the menu again during a check, the row still shows the spinner and stays disabled.
  const update = useUpdateCheck();
  // Nothing is loaded while the menu is closed. Closing it also resets the count of attempts, so
  // after five failed attempts the user can start a new series by opening the menu again.
  useBusinessList(isOpen);

  // Returns a press handler and does nothing until that handler runs, so it can be called while
  // rendering. Without an action, the handler only closes the menu.
  const closeThen = (action?: () => void) => () => {
    // Hands over the action before asking the parent to close, so that the hook already holds it
    // when `isOpen` turns false.
    if (action) afterClosing(action);
    onOpenChange(false);
  };
  // The push sits in an arrow function of its own, because `goTo` itself runs at each render. A
  // direct `router.push(href)` here would navigate while the menu is being drawn.
  const goTo = (href: Href) => closeThen(() => router.push(href));
  return (
    <>
      <AppSheet isOpen={isOpen} onClose={() => onOpenChange(false)} title="تنظیمات">
        <SettingsCard className="overflow-hidden p-0">
          <BusinessRow onPress={goTo("/onboarding/select-business?fromSettings=true")} />
          <PracticeRow closeThen={closeThen} />
          <AccountRow onPress={goTo("/account")} />
          <MenuItem
            icon={Palette}
            title="تنظیمات ظاهری"
            subtitle="تم و حالت شب"
            onPress={closeThen(openers.onOpenTheme)}
          />
          <StoredChoices />
          <ShopRows openers={openers} closeThen={closeThen} goTo={goTo} />
          <MenuItem icon={CircleQuestionMark} title="راهنما و پشتیبانی" onPress={closeThen()} />
          <MenuItem
            icon={Info}
            title="درباره پارمل"
            subtitle="معرفی و نسخه برنامه"
            onPress={goTo("/about")}
          />
          <MenuItem
            icon={RefreshCw}
            title={update.isChecking ? "در حال بررسی به‌روزرسانی" : "بررسی به‌روزرسانی"}
            subtitle="دریافت اجباری آخرین نسخه از سرور پارمل"
            showChevron={false}
            disabled={update.isChecking}
            loading={update.isChecking}
            onPress={() => void update.check()}
          />
          <MenuItem
            icon={LogOut}
            title="خروج از حساب"
            color="dangerText"
            showChevron={false}
            isLast
            onPress={closeThen(() => setAsksToSignOut(true))}
          />
        </SettingsCard>
      </AppSheet>
      <SignOutDialog open={asksToSignOut} onOpenChange={setAsksToSignOut} />
    </>
  );
}

function BusinessRow({ onPress }: { onPress: () => void }) {
  const business = useBusinessStore((state) => state.currentBusiness);
  // Uses `||` and not `??`, so that an empty name also gives way to the text that invites the user
  // to select or create a business.
  return (
    <MenuItem
      icon={ArrowLeftRight}
      title="تغییر کسب‌وکار"
      subtitle={businessDisplayName(business) || "انتخاب یا ایجاد کسب‌وکار"}
      onPress={onPress}
    />
  );
}

/**
 * Unlike the other switches, this one closes the menu before its change is carried out, which is
 * why it needs `closeThen` from the sheet.
 */
function PracticeRow({ closeThen }: { closeThen: (action: () => void) => () => void }) {
  const { visible, isSandbox, busy, setOn } = useSandboxToggle();
  // When the hook says the switch is not visible, the row is left out altogether, not shown as
  // disabled.
  if (!visible) return null;
  const { switchTitle, switchOnSubtitle, switchOffSubtitle } = SANDBOX_COPY;
  return (
    <MenuToggle
      icon={FlaskConical}
      title={switchTitle}
      subtitle={isSandbox ? switchOnSubtitle : switchOffSubtitle}
      value={isSandbox}
      onValueChange={(on) => {
        // While `busy`, a flip is ignored: there is no haptic, the menu stays open, and the switch
        // still shows `isSandbox`.
        if (busy) return;
        haptic.selection();
        // `closeThen` only builds a handler, so the final `()` is needed to run it now. Elsewhere
        // the handler is passed on as `onPress` instead. Nothing here waits for `setOn` to finish.
        closeThen(() => void setOn(on))();
      }}
    />
  );
}

function AccountRow({ onPress }: { onPress: () => void }) {
  const { user } = useAuth();
  // Without a user in the session, the subtitle says what the row is for instead of showing a
  // name.
  return (
    <MenuItem
      icon={CircleUserRound}
      title="حساب کاربری"
      subtitle={user ? `${user.firstName} ${user.lastName}` : "نام کاربری، رمز عبور و ایمیل"}
      onPress={onPress}
    />
  );
}

/** Switches for settings that are stored on the phone and take effect immediately. */
function StoredChoices() {
  // The switches have no state of their own. They show what the store holds, so a flip becomes
  // visible through the setter's change to the store.
  const settings = useSettingsStore();
  // Decides whether the row for the assistant's technical details appears. As long as there is no
  // profile data, the row is absent, so it can appear after the menu has opened.
  const { data: profile } = useAdminProfile();
  return (
    <>
      <MenuToggle
        icon={Signal}
        title="بهینه‌سازی مصرف اینترنت"
        subtitle="فشرده‌سازی تصاویر پیش از ارسال"
        value={settings.dataSaver}
        onValueChange={(dataSaver) => {
          haptic.selection();
          settings.setDataSaver(dataSaver);
        }}
      />
      {profile?.superAdmin ? (
        <MenuToggle
          icon={CodeXml}
          title="جزئیات فنی دستیار"
          subtitle="باز کردن هر مرحله و دیدن ورودی و خروجی ابزار؛ فقط مدیر سامانه"
          value={settings.showToolDetails}
          onValueChange={(showToolDetails) => {
            haptic.selection();
            settings.setShowToolDetails(showToolDetails);
          }}
        />
      ) : null}
    </>
  );
}

type ShopRowsProps = {
  /**
   * Derived from the sheet's props, so an opener added there is accepted here too and arrives
   * through the rest props without further wiring.
   */
  openers: Omit<SettingsBottomSheetProps, "isOpen" | "onOpenChange">;
  /**
   * Passed down and not rebuilt here, because it is bound to the sheet's own `useAfterClosing` and
   * `onOpenChange`.
   */
  closeThen: (action?: () => void) => () => void;
  goTo: (href: Href) => () => void;
};

/** The rows about the current business. Most of them depend on the user's permissions. */
function ShopRows({ openers, closeThen, goTo }: ShopRowsProps) {
  // `can` needs the one permission named, while `canAny` is satisfied by either of the two in its
  // list. The row for notifications has no check and is shown to everyone.
  const { can, canAny } = usePermissions();
  // Asks about a route and not a permission, so the row for payment methods follows the access
  // rule of the page it leads to. The path is given without the leading slash that `goTo` needs.
  const { canOpen } = useRouteAccess();
  // The rates row depends on this data and not on a permission. It stays hidden until the data has
  // arrived and `moduleActive` is truthy.
  const { data: rates } = useReferenceRates();
  return (
    <>
      {can("chat.use") ? (
        <MenuItem
          icon={Sparkles}
          title="مهارت‌ها"
          subtitle="مشاهده وضعیت مهارت‌ها"
          onPress={closeThen(openers.onOpenSkills)}
        />
      ) : null}
      <MenuItem icon={Bell} title="اعلان‌ها" subtitle="مدیریت اعلان‌ها" onPress={goTo("/notifications")} />
      {canAny(["settings.notifications", "settings.sms_credit"]) ? (
        <MenuItem
          icon={MessageSquare}
          title="پیامک و اعتبار"
          subtitle="شارژ اعتبار، تنظیمات و تاریخچه پیامک‌ها"
          onPress={closeThen(openers.onOpenSms)}
        />
      ) : null}
      {rates?.moduleActive ? (
        <MenuItem
          icon={TrendingUp}
          title="نرخ طلا و ارز"
          subtitle="نرخ روز کالاهایی که قیمتشان به طلا یا ارز است"
          onPress={closeThen(openers.onOpenRates)}
        />
      ) : null}
      {canOpen("settings/payment-methods") ? (
        <MenuItem
          icon={CreditCard}
          title="روش‌های پرداخت"
          subtitle="نقد، کارت‌به‌کارت، کارتخوان و درگاه"
          onPress={goTo("/settings/payment-methods")}
        />
      ) : null}
      {can("settings.inventory") ? (
        <MenuItem
          icon={Warehouse}
          title="موجودی تولیدکننده"
          subtitle="فروش بدون محدودیت موجودی"
          onPress={closeThen(openers.onOpenManufacturerInventory)}
        />
      ) : null}
    </>
  );
}
