/*
 * Shows one card for the four situations in which a branch-bound action cannot go on. The state
 * picks the message and decides between a spinner and a warning icon, and for three of the states
 * it also picks a button. The caller supplies the handlers, so the card itself neither loads nor
 * changes branches.
 */
import CircleAlert from "lucide-react-native/icons/circle-alert";
import RefreshCw from "lucide-react-native/icons/refresh-cw";
import Store from "lucide-react-native/icons/store";
import { ActivityIndicator, View } from "react-native";
import { AppButton } from "@/ui/app-button";
import { Icon, type IconComponent } from "@/ui/icon";
import { Text } from "@/ui/text";
import { useTheme } from "@/ui/theme/use-theme";

/**
 * Unlike `OperationalBranchState`, this has no "ready", so callers must rule that out before
 * rendering the notice. "selection" is not a result of `resolveOperationalBranchState`, so callers
 * must choose it themselves.
 */
type NoticeState = "loading" | "error" | "empty" | "selection";

const MESSAGES: Record<NoticeState, string> = {
  loading: "در حال دریافت شعبه‌ها",
  error: "دریافت شعبه‌ها ناموفق بود. دوباره تلاش کنید.",
  empty: "برای ثبت این عملیات ابتدا یک شعبه ایجاد کنید.",
  selection: "برای ادامه، شعبه سفارش را در مرحله کالاها انتخاب کنید.",
};

type OperationalBranchNoticeProps = {
  state: NoticeState;
  onRetry?: () => void;
  onCreateBranch?: () => void;
  onSelectBranch?: () => void;
};

/** Explains why no branch can be chosen on this screen, with a button for the next step if there is one. */
export function OperationalBranchNotice(props: OperationalBranchNoticeProps) {
  const { state, onRetry, onCreateBranch, onSelectBranch } = props;
  const { colors } = useTheme();
  // "loading" has no entry, so it never gets a button. The others get one only if their handler
  // was passed: "empty" without `onCreateBranch` shows just the message.
  const actions: Partial<Record<NoticeState, { label: string; icon: IconComponent; onPress?: () => void }>> =
    {
      error: { label: "تلاش دوباره", icon: RefreshCw, onPress: onRetry },
      empty: { label: "ایجاد شعبه", icon: Store, onPress: onCreateBranch },
      selection: { label: "انتخاب شعبه", icon: Store, onPress: onSelectBranch },
    };
  const action = actions[state];
  return (
    <View accessibilityRole="summary" className="gap-3 rounded-2xl border border-border bg-surface p-4">
      <View className="flex-row-reverse items-center gap-2">
        {state === "loading" ? (
          <ActivityIndicator size="small" color={colors.accent} />
        ) : (
          <Icon as={CircleAlert} color="warningText" />
        )}
        <Text selectable className="flex-1">
          {MESSAGES[state]}
        </Text>
      </View>
      {action?.onPress ? (
        <AppButton variant="outline" label={action.label} icon={action.icon} onPress={action.onPress} />
      ) : null}
    </View>
  );
}
