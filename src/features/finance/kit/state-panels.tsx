import CircleAlert from "lucide-react-native/icons/circle-alert";
import Inbox from "lucide-react-native/icons/inbox";
import Lock from "lucide-react-native/icons/lock";
import RefreshCw from "lucide-react-native/icons/refresh-cw";
import type { ReactNode } from "react";
import { ActivityIndicator, Pressable, View } from "react-native";
import { getUserFacingErrorMessage } from "@/core/errors";
import { isForbidden, NO_ACCESS_MESSAGE } from "@/core/http/reply";
import { ICON_SIZE, Icon, type IconComponent } from "@/ui/icon";
import { Text } from "@/ui/text";
import type { ThemeRole } from "@/ui/theme/theme-colors";
import { useTheme } from "@/ui/theme/use-theme";

type StateFrameProps = {
  icon: IconComponent;
  tint?: ThemeRole;
  title: string;
  description?: string;
  children?: ReactNode;
};

function StateFrame({ icon, tint = "mutedForeground", title, description, children }: StateFrameProps) {
  return (
    <View accessibilityRole="summary" className="items-center gap-2 px-8 py-12">
      <View className="mb-1 size-16 items-center justify-center rounded-2xl bg-surface-secondary">
        <Icon as={icon} size={ICON_SIZE.xl} color={tint} />
      </View>
      <Text className="font-bold text-[15px] text-center">{title}</Text>
      {description ? (
        <Text className="text-[13px] text-center text-muted-foreground">{description}</Text>
      ) : null}
      {children}
    </View>
  );
}

type StateButtonProps = { label: string; icon?: IconComponent; onPress: () => void; loading?: boolean };

function StateButton({ label, icon, onPress, loading = false }: StateButtonProps) {
  const { colors } = useTheme();
  return (
    <Pressable
      accessibilityRole="button"
      accessibilityLabel={label}
      aria-busy={loading}
      disabled={loading}
      onPress={() => onPress()}
      className="mt-3 min-h-11 flex-row-reverse items-center justify-center gap-2 rounded-xl bg-accent-soft px-6 active:opacity-70"
    >
      {loading ? (
        <ActivityIndicator size="small" color={colors.accentSoftForeground} />
      ) : icon ? (
        <Icon as={icon} size={ICON_SIZE.sm} color="accentSoftForeground" />
      ) : null}
      <Text className="font-medium text-accent-soft-foreground">{label}</Text>
    </Pressable>
  );
}

type FinanceErrorProps = { error: unknown; message?: string; onRetry?: () => void; retrying?: boolean };

/**
 * Replaces content that failed to load. If the user lacks the permission, there is no retry button, because a retry
 * would fail again.
 */
export function FinanceError({ error, message, onRetry, retrying }: FinanceErrorProps) {
  if (isForbidden(error)) return <FinanceNoAccess message={error.message} />;
  return (
    <StateFrame
      icon={CircleAlert}
      tint="warningText"
      title="اطلاعات بارگذاری نشد"
      description={message ?? getUserFacingErrorMessage(error)}
    >
      {onRetry ? (
        <StateButton label="تلاش مجدد" icon={RefreshCw} onPress={onRetry} loading={retrying} />
      ) : null}
    </StateFrame>
  );
}

export function FinanceNoAccess({ message }: { message?: string }) {
  const isExplained = message && message !== NO_ACCESS_MESSAGE;
  return (
    <StateFrame
      icon={Lock}
      title={NO_ACCESS_MESSAGE}
      description={
        isExplained ? message : "برای دیدن این بخش، از مالک فروشگاه بخواهید دسترسی مالی به شما بدهد."
      }
    />
  );
}

type FinanceEmptyProps = {
  icon?: IconComponent;
  title: string;
  description?: string;
  actionLabel?: string;
  onAction?: () => void;
};

export function FinanceEmpty({ icon = Inbox, title, description, actionLabel, onAction }: FinanceEmptyProps) {
  return (
    <StateFrame icon={icon} title={title} description={description}>
      {actionLabel && onAction ? <StateButton label={actionLabel} onPress={onAction} /> : null}
    </StateFrame>
  );
}
