/*
 * Lays out the screen of a single inventory document: a header, then a spinner, an error or the
 * scrollable content, and an optional bar of actions over the bottom edge. It fetches nothing
 * itself, since the caller passes in the state of its query and the rendered document as children.
 * One refresh object from `useListRefresh` serves both pulling down on the content and the error
 * state. The card and the status pill are building blocks for that content.
 */
import type { ReactNode } from "react";
import { ActivityIndicator, RefreshControl, ScrollView, View } from "react-native";
import { useSafeAreaInsets } from "react-native-safe-area-context";
import { isRefusedForReason } from "@/core/http/reply";
import { BottomBar } from "@/ui/bottom-bar";
import { HeaderBackButton } from "@/ui/header/header-back-button";
import { MobileScreenHeader } from "@/ui/header/screen-header";
import { ListFailure, useListRefresh } from "@/ui/list/list-states";
import { Text } from "@/ui/text";
import { useTheme } from "@/ui/theme/use-theme";

type DocumentFrameProps = {
  title: string;
  onBack: () => void;
  /**
   * `isLoading` is checked first and hides everything but the header and the actions. An `error`
   * does not by itself remove the content: unless `isRefusedForReason` accepts it, children that
   * are present stay on screen, for example after a failed refresh.
   */
  query: { isLoading: boolean; error: unknown; refetch: () => Promise<unknown> };
  failedTitle: string;
  /** The document's content. If it is missing after loading, an error with a retry is shown instead. */
  children: ReactNode;
  /** The document's own actions, pinned to the bottom. */
  actions?: ReactNode;
};

/** The screen of one recorded document, including its loading and error states. */
export function DocumentFrame(props: DocumentFrameProps) {
  const { title, onBack, query, failedTitle, children, actions } = props;
  const { colors } = useTheme();
  // Part of the content's bottom padding: an inset of 34 gives 130 with actions and 56 without.
  // The bar is positioned absolutely, so without the larger padding it would cover the end of the
  // document.
  const bottomInset = useSafeAreaInsets().bottom;
  const refreshing = useListRefresh(query.refetch);
  return (
    <View className="flex-1 bg-background">
      <MobileScreenHeader
        title={title}
        sideSlotWidth={48}
        rightAction={<HeaderBackButton onPress={onBack} />}
      />
      {query.isLoading ? (
        <View accessibilityRole="progressbar" className="flex-1 items-center justify-center gap-4">
          <ActivityIndicator size="large" color={colors.accent} />
          <Text className="text-muted-foreground">در حال بارگذاری...</Text>
        </View>
      ) : isRefusedForReason(query.error) || !children ? (
        <ListFailure title={failedTitle} error={query.error} refresh={refreshing} />
      ) : (
        <ScrollView
          refreshControl={
            <RefreshControl refreshing={refreshing.isRefreshing} onRefresh={refreshing.refresh} />
          }
          contentContainerStyle={{ padding: 16, gap: 12, paddingBottom: bottomInset + (actions ? 96 : 22) }}
        >
          {children}
        </ScrollView>
      )}
      {actions ? (
        <BottomBar className="absolute inset-x-0 bottom-0 flex-row-reverse gap-2.5">{actions}</BottomBar>
      ) : null}
    </View>
  );
}

export function DocumentCard({ title, children }: { title?: string; children: ReactNode }) {
  return (
    <View className="gap-3 rounded-2xl border border-border bg-surface p-4">
      {title ? (
        <Text accessibilityRole="header" className="font-bold text-[15px]">
          {title}
        </Text>
      ) : null}
      {children}
    </View>
  );
}

type Tone = "muted" | "warning" | "success" | "danger";

/**
 * Class names are written out in full because Tailwind finds them by scanning the source; names
 * assembled from a tone would get no styles.
 */
const PILL: Record<Tone, [box: string, text: string]> = {
  muted: ["bg-surface-secondary", "text-muted-foreground"],
  warning: ["bg-warning/20", "text-warning-text"],
  success: ["bg-success/10", "text-success"],
  danger: ["bg-danger/10", "text-danger-text"],
};

export function StatusPill({ label, tone }: { label: string; tone: Tone }) {
  const [box, ink] = PILL[tone];
  // `self-start` keeps the pill as wide as its label instead of stretching it across a column.
  return (
    <View className={`self-start rounded-full px-3 py-1 ${box}`}>
      <Text className={`font-medium text-[12px] ${ink}`}>{label}</Text>
    </View>
  );
}
