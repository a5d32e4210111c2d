import type { ReactNode } from "react";
import { View } from "react-native";
import { useSafeAreaInsets } from "react-native-safe-area-context";
import { cn } from "../cn";
import { Icon, type IconComponent } from "../icon";
import { Text } from "../text";
import { useIsNarrow } from "../use-is-narrow";
import { SANDBOX_STRIP_HEADER_OFFSET, sandboxStripShownHook, sandboxStripSlot } from "./sandbox-strip-slot";

/** Classes of the pill behind a header's title, or behind a control that replaces the title. */
export const MOBILE_HEADER_TITLE_PILL_CLASS =
  "h-10 justify-center rounded-xl bg-surface px-3 py-0 shadow-surface";

type MobileListHeaderTitleProps = { title?: string; icon?: IconComponent; fit?: boolean };

export function MobileListHeaderTitle({ title, icon, fit = false }: MobileListHeaderTitleProps) {
  return (
    <View className="shrink flex-row-reverse items-center gap-1.5">
      {icon ? (
        <View className="translate-y-[2px]">
          <Icon as={icon} color="link" />
        </View>
      ) : null}
      <Text
        accessibilityRole="header"
        numberOfLines={1}
        adjustsFontSizeToFit={fit}
        minimumFontScale={0.75}
        className="shrink font-bold text-[17px] leading-[26px]"
      >
        {title}
      </Text>
    </View>
  );
}

export type MobileHeaderContentProps = {
  title?: string;
  icon?: IconComponent;
  actions?: ReactNode;
  /** Replaces the title pill, for example with a select that changes the list. */
  titleControl?: ReactNode;
};

export function MobileHeaderContent({ title, icon, actions, titleControl }: MobileHeaderContentProps) {
  const isNarrow = useIsNarrow();
  return (
    <View className="min-h-12 flex-row-reverse items-center justify-between gap-2">
      <View className="min-w-0 shrink">
        {titleControl ?? (
          <View className={MOBILE_HEADER_TITLE_PILL_CLASS}>
            <MobileListHeaderTitle title={title} icon={icon} />
          </View>
        )}
      </View>
      {actions ? (
        <View className={cn("flex-row-reverse items-center", isNarrow ? "gap-1" : "gap-2")}>{actions}</View>
      ) : null}
    </View>
  );
}

/** The frame of a tab's header: spacing, border and the sandbox strip, if shown. */
export function TabHeaderFrame({ children }: { children: ReactNode }) {
  const isStripShown = sandboxStripShownHook.call() ?? false;
  const paddingTop = useSafeAreaInsets().top + 16 - (isStripShown ? SANDBOX_STRIP_HEADER_OFFSET : 0);
  return (
    <View className="border-b border-border bg-background px-4 pb-3" style={{ paddingTop }}>
      {isStripShown ? <View className="mb-3">{sandboxStripSlot.call()}</View> : null}
      {children}
    </View>
  );
}
