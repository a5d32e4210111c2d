import CircleAlert from "lucide-react-native/icons/circle-alert";
import RefreshCw from "lucide-react-native/icons/refresh-cw";
import { type ReactNode, useState } from "react";
import { ActivityIndicator, RefreshControl, ScrollView, View } from "react-native";
import { getUserFacingErrorMessage } from "@/core/errors";
import { AppButton } from "../app-button";
import { ICON_SIZE, Icon, type IconComponent } from "../icon";
import { Text } from "../text";
import { useTheme } from "../theme/use-theme";

export type ListRefresh = { isRefreshing: boolean; refresh: () => Promise<void> };

/** The user's own refresh of a list: the background ones of the cache show no spinner. */
export function useListRefresh(reload: () => Promise<unknown>): ListRefresh {
  const [isRefreshing, setIsRefreshing] = useState(false);
  const refresh = async () => {
    setIsRefreshing(true);
    try {
      await reload();
    } finally {
      setIsRefreshing(false);
    }
  };
  return { isRefreshing, refresh };
}

export function ListLoading({ text }: { text: string }) {
  const { colors } = useTheme();
  return (
    <View
      accessible
      accessibilityRole="progressbar"
      accessibilityLabel={text}
      className="flex-1 items-center justify-center gap-4 p-8"
    >
      <ActivityIndicator size="large" color={colors.accent} />
      <Text className="text-center text-muted-foreground">{text}</Text>
    </View>
  );
}

type ListNoticeProps = {
  icon: IconComponent;
  tone?: "plain" | "accent" | "danger";
  title: string;
  /** What to do about it. */
  message?: string;
  /** The label of a button that refreshes. */
  refreshLabel?: string;
  refresh: ListRefresh;
  /** What else can be done about it. */
  children?: ReactNode;
};

/** In place of a list's rows. It can be pulled to refresh as they can. */
export function ListNotice({
  icon,
  tone = "plain",
  title,
  message,
  refreshLabel,
  refresh: { isRefreshing, refresh },
  children,
}: ListNoticeProps) {
  const { colors } = useTheme();
  const { fill, ink } = {
    plain: { fill: colors.surface3, ink: colors.mutedForeground },
    accent: { fill: colors.accentSoft, ink: colors.accentSoftForeground },
    danger: { fill: `${colors.danger}1A`, ink: colors.dangerText },
  }[tone];
  return (
    <ScrollView
      className="flex-1"
      contentContainerClassName="grow items-center justify-center gap-2 px-8 py-12"
      keyboardShouldPersistTaps="handled"
      refreshControl={<RefreshControl refreshing={isRefreshing} onRefresh={refresh} />}
    >
      <View
        className="mb-2 size-20 items-center justify-center rounded-full"
        style={{ backgroundColor: fill }}
      >
        <Icon as={icon} size={ICON_SIZE.xl} color={ink} />
      </View>
      <Text className="font-bold text-[15px] text-center">{title}</Text>
      {message ? <Text className="text-[13px] text-center text-muted-foreground">{message}</Text> : null}
      {refreshLabel ? (
        <AppButton
          variant="outline"
          className="mt-3 px-6"
          icon={RefreshCw}
          label={refreshLabel}
          loading={isRefreshing}
          onPress={refresh}
        />
      ) : null}
      {children}
    </ScrollView>
  );
}

type ListFailureProps = { title?: string; error: unknown; refresh: ListRefresh; refreshLabel?: string };

/** In place of a list or a record that did not come. */
export function ListFailure({ title, error, refresh, refreshLabel = "تلاش دوباره" }: ListFailureProps) {
  const reason = getUserFacingErrorMessage(error);
  return (
    <ListNotice
      icon={CircleAlert}
      tone="danger"
      title={title ?? reason}
      message={title && reason}
      refreshLabel={refreshLabel}
      refresh={refresh}
    />
  );
}
