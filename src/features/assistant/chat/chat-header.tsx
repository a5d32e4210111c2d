import ChevronRight from "lucide-react-native/icons/chevron-right";
import Clock from "lucide-react-native/icons/clock";
import Ellipsis from "lucide-react-native/icons/ellipsis";
import SquarePen from "lucide-react-native/icons/square-pen";
import type { ReactNode } from "react";
import { Keyboard, Pressable, View } from "react-native";
import { useSafeAreaInsets } from "react-native-safe-area-context";
import { MobileScreenHeader, MobileScreenHeaderActionButton } from "@/ui/header/screen-header";
import { ICON_SIZE, Icon, type IconComponent } from "@/ui/icon";
import { Text } from "@/ui/text";
import { useSafeBack } from "@/ui/use-safe-back";

type ChatHeaderProps = {
  title?: string;
  onNewChat?: () => void;
  onOpenHistory?: () => void;
  /** If set, this is the header for setting up a shop: without a back button or links to other chats. */
  onOpenAccount?: () => void;
  onSkipSetup?: () => void;
  isOffline?: boolean;
  onReconnect?: () => void;
};

export function ChatHeader({
  title = "دستیار هوشمند",
  onNewChat,
  onOpenHistory,
  onOpenAccount,
  onSkipSetup,
  isOffline = false,
  onReconnect,
}: ChatHeaderProps) {
  const goBack = useSafeBack("/(tabs)/assistant");
  const offlineMark = isOffline ? <OfflineMark onReconnect={onReconnect} /> : null;
  const shownTitle = isOffline ? undefined : title;
  if (onOpenAccount) {
    return (
      <Headed over={offlineMark}>
        <MobileScreenHeader
          title={shownTitle}
          showBorder={false}
          sideSlotWidth={80}
          leftAction={<HeaderButton icon={Ellipsis} label="حساب و کسب‌وکار" onPress={onOpenAccount} />}
          rightAction={onSkipSetup ? <SkipButton onPress={onSkipSetup} /> : null}
        />
      </Headed>
    );
  }
  return (
    <Headed over={offlineMark}>
      <MobileScreenHeader
        title={shownTitle}
        showBorder={false}
        sideSlotWidth={84}
        leftAction={
          onNewChat ? <HeaderButton icon={SquarePen} label="گفتگوی جدید" onPress={onNewChat} /> : null
        }
        rightAction={
          <View className="flex-row-reverse">
            <HeaderButton icon={ChevronRight} label="بازگشت" onPress={goBack} />
            {onOpenHistory ? <HeaderButton icon={Clock} label="گفتگوها" onPress={onOpenHistory} /> : null}
          </View>
        }
      />
    </Headed>
  );
}

/** Shows `over` in the centre of a header, as an overlay, because the header's own centre ignores taps. */
function Headed({ over, children }: { over: ReactNode; children: ReactNode }) {
  const { top } = useSafeAreaInsets();
  return (
    <View>
      {children}
      {over ? (
        <View
          pointerEvents="box-none"
          className="absolute right-24 left-24 h-10 items-center justify-center"
          style={{ top: top + 12 }}
        >
          {over}
        </View>
      ) : null}
    </View>
  );
}

type HeaderButtonProps = { icon: IconComponent; label: string; onPress: () => void };

const HeaderButton = ({ icon, label, onPress }: HeaderButtonProps) => (
  <MobileScreenHeaderActionButton
    accessibilityLabel={label}
    hitSlop={2}
    onPress={() => {
      Keyboard.dismiss();
      onPress();
    }}
  >
    <Icon as={icon} size={ICON_SIZE.lg} />
  </MobileScreenHeaderActionButton>
);

const SkipButton = ({ onPress }: { onPress: () => void }) => (
  <Pressable
    accessibilityRole="button"
    accessibilityLabel="رد کردن آماده‌سازی"
    onPress={onPress}
    className="min-h-10 justify-center active:opacity-60"
  >
    <Text className="font-medium text-[14px] text-link">رد کردن</Text>
  </Pressable>
);

const OfflineMark = ({ onReconnect }: { onReconnect?: () => void }) => (
  <Pressable
    accessibilityRole="button"
    accessibilityLabel="در انتظار اتصال، دوباره وصل شو"
    aria-disabled={!onReconnect}
    disabled={!onReconnect}
    onPress={onReconnect}
    className="min-h-10 flex-row-reverse items-center gap-2 active:opacity-60"
  >
    <View className="size-2 rounded-full bg-action" />
    <Text className="text-[13px] text-muted-foreground">در انتظار اتصال</Text>
  </Pressable>
);
