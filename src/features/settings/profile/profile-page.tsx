/*
 * Stacks the user card, the business card, the sandbox switch and the menu rows in one scrolling
 * page, with the sign-out card at the end. A menu row leads somewhere only if it is given a press
 * handler, which `goTo` builds from a route. Signing out takes two steps: the last card just sets
 * a flag, and the flag opens the dialog that does the work.
 */
import { type Href, useRouter } from "expo-router";
import Bell from "lucide-react-native/icons/bell";
import ChevronLeft from "lucide-react-native/icons/chevron-left";
import CircleQuestionMark from "lucide-react-native/icons/circle-question-mark";
import Info from "lucide-react-native/icons/info";
import LogOut from "lucide-react-native/icons/log-out";
import ShieldCheck from "lucide-react-native/icons/shield-check";
import UserRound from "lucide-react-native/icons/user-round";
import { useState } from "react";
import { Pressable, ScrollView, View } from "react-native";
import { useSafeAreaInsets } from "react-native-safe-area-context";
import { SandboxSwitchRow } from "@/features/sandbox/sandbox-switch-row";
import { Frosted } from "@/ui/frosted";
import { ICON_SIZE, Icon, type IconComponent } from "@/ui/icon";
import { Text } from "@/ui/text";
import { useTheme } from "@/ui/theme/use-theme";
import { ProfileBusinessCard } from "./profile-business-card";
import { ProfileCard } from "./profile-card";
import { SignOutDialog } from "./sign-out-dialog";

/** Shows the signed-in user and the current business, with links to account pages and a button to sign out. */
export function ProfilePage() {
  const router = useRouter();
  // The page draws its own title, so it has to add the top inset to the padding itself. With an
  // inset of 47, the title block gets a top padding of 59.
  const insets = useSafeAreaInsets();
  // The flag is kept here because two siblings share it: the card sets it, and the dialog, which
  // sits outside the scroll view, reads it and changes it through `onOpenChange`.
  const [asksToSignOut, setAsksToSignOut] = useState(false);
  // Returns a handler and doesn't navigate yet, so `goTo("/account")` can be passed straight to
  // `onPress`. The push happens when the row is tapped, not while the page renders.
  const goTo = (href: Href) => () => router.push(href);
  return (
    <View className="flex-1 bg-background">
      <View className="gap-1 px-4 pb-3" style={{ paddingTop: insets.top + 12 }}>
        <Text accessibilityRole="header" className="font-bold text-[24px]">
          پروفایل
        </Text>
        <Text className="text-[13px] text-muted-foreground">اطلاعات حساب کاربری شما</Text>
      </View>
      <ScrollView contentContainerStyle={PADDING}>
        <ProfileCard />
        <ProfileBusinessCard />
        <SandboxSwitchRow />
        <MenuItem
          icon={UserRound}
          title="اطلاعات شخصی"
          subtitle="مشاهده و ویرایش اطلاعات"
          onPress={goTo("/account")}
        />
        <MenuItem
          icon={Bell}
          title="اعلان‌ها"
          subtitle="مدیریت اعلان‌های برنامه"
          onPress={goTo("/notifications")}
        />
        <MenuItem
          icon={ShieldCheck}
          title="امنیت"
          subtitle="رمز عبور و احراز هویت"
          onPress={goTo("/account")}
        />
        <MenuItem
          icon={CircleQuestionMark}
          title="راهنما و پشتیبانی"
          subtitle="سوالات متداول و تماس با پشتیبانی"
        />
        <MenuItem icon={Info} title="درباره پارمل" subtitle="ورژن 1.0.0" onPress={goTo("/about")} />
        <SignOutCard onPress={() => setAsksToSignOut(true)} />
      </ScrollView>
      <SignOutDialog open={asksToSignOut} onOpenChange={setAsksToSignOut} />
    </View>
  );
}

/**
 * `gap` separates the cards, so they need no margins of their own. `paddingTop` replaces the 16 of
 * `padding` at the top edge only, where the title block already leaves space.
 */
const PADDING = { padding: 16, paddingTop: 4, gap: 12 };

type MenuItemProps = { icon: IconComponent; title: string; subtitle?: string; onPress?: () => void };

/**
 * Without `onPress`, the row is disabled, has no button role and shows no chevron, so it neither
 * looks like a link nor is announced as one. The subtitle also serves as the accessibility hint.
 */
function MenuItem({ icon, title, subtitle, onPress }: MenuItemProps) {
  return (
    <Frosted>
      <Pressable
        accessibilityRole={onPress && "button"}
        accessibilityLabel={title}
        accessibilityHint={subtitle}
        disabled={!onPress}
        onPress={onPress}
        className="min-h-16 flex-row-reverse items-center gap-3 px-4 py-3 active:opacity-70"
      >
        <View className="size-10 items-center justify-center rounded-xl bg-accent-soft">
          <Icon as={icon} color="accentSoftForeground" />
        </View>
        <View className="min-w-0 flex-1">
          <Text className="font-medium">{title}</Text>
          {subtitle ? (
            <Text className="text-[12px] leading-[18px] text-muted-foreground">{subtitle}</Text>
          ) : null}
        </View>
        {onPress ? <Icon as={ChevronLeft} size={ICON_SIZE.sm} color="mutedForeground" /> : null}
      </Pressable>
    </Frosted>
  );
}

/**
 * Has the layout of a menu row, but in the danger colours and with a required handler. It doesn't
 * sign out by itself.
 */
function SignOutCard({ onPress }: { onPress: () => void }) {
  // The colour is needed as a string, because the background below adds two hex digits of opacity
  // to it. For example, `#DC2626` becomes `#DC262614`, and hex 14 is 20 of 255, about 8%. This
  // works only while the theme gives `danger` as a six-digit hex colour; an `rgb(...)` value would
  // become invalid.
  const { danger } = useTheme().colors;
  return (
    <Frosted className="border-danger/30">
      <Pressable
        accessibilityRole="button"
        accessibilityLabel="خروج از حساب"
        onPress={onPress}
        className="min-h-16 flex-row-reverse items-center gap-3 px-4 py-3 active:opacity-70"
        style={{ backgroundColor: `${danger}14` }}
      >
        <View className="size-10 items-center justify-center">
          <Icon as={LogOut} color="dangerText" />
        </View>
        <Text className="min-w-0 flex-1 font-medium text-danger-text">خروج از حساب</Text>
        <Icon as={ChevronLeft} size={ICON_SIZE.sm} color="dangerText" />
      </Pressable>
    </Frosted>
  );
}
