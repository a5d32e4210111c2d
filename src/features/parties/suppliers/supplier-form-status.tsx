/*
 * Fills the supplier form's place with a header, an icon or spinner, a message and an optional
 * retry button. The header's close button works in every state, falling back on the supplier list
 * route.
 */
import BriefcaseBusiness from "lucide-react-native/icons/briefcase-business";
import { ActivityIndicator, View } from "react-native";
import { useSafeAreaInsets } from "react-native-safe-area-context";
import { AppButton } from "@/ui/app-button";
import { FormPageHeader } from "@/ui/form/form-page-header";
import { MobileScreenHeaderCloseAction } from "@/ui/header/screen-header";
import { ICON_SIZE, Icon } from "@/ui/icon";
import { Text } from "@/ui/text";
import { useTheme } from "@/ui/theme/use-theme";
import { useSafeBack } from "@/ui/use-safe-back";
import { SUPPLIERS_ROUTE } from "./use-supplier-actions";

/**
 * `loading` overrides the rest: it replaces the error text with a loading message and hides the
 * retry button. `retrying` only puts that button in its loading state, so the error stays readable
 * meanwhile. Without `onRetry` there is no button, which suits an error that another attempt
 * cannot solve.
 */
type SupplierFormStatusProps = {
  title?: string;
  loading?: boolean;
  retrying?: boolean;
  error?: string;
  onRetry?: () => void;
};

/** Shown in place of the form: a spinner while the supplier loads, or the reason why the form cannot open. */
export function SupplierFormStatus(props: SupplierFormStatusProps) {
  const { title = "ویرایش تامین‌کننده", loading = false, retrying = false, error, onRetry } = props;
  const { colors } = useTheme();
  // Used as bottom padding, so the centred content is placed within the area above the system's
  // bottom inset.
  const { bottom } = useSafeAreaInsets();
  // `useSafeBack` is called inside this JSX, so the header must be rendered unconditionally to
  // keep the order of hooks.
  return (
    <View className="flex-1 bg-background">
      <FormPageHeader
        title={title}
        primaryActionWidth={76}
        secondaryAction={
          <MobileScreenHeaderCloseAction
            accessibilityLabel="بستن فرم تامین‌کننده"
            iconSize={18}
            onPress={useSafeBack(SUPPLIERS_ROUTE)}
          />
        }
      />
      <View className="flex-1 items-center justify-center gap-4 px-8" style={{ paddingBottom: bottom }}>
        {loading ? (
          <ActivityIndicator size="large" color={colors.link} />
        ) : (
          <Icon as={BriefcaseBusiness} size={ICON_SIZE.xxl} color="mutedForeground" />
        )}
        <Text selectable accessibilityLiveRegion="polite" className="text-center">
          {loading ? "در حال دریافت اطلاعات تامین‌کننده" : error}
        </Text>
        {onRetry && !loading ? (
          <AppButton
            variant="outline"
            className="px-6"
            label="تلاش دوباره"
            accessibilityLabel="تلاش دوباره برای دریافت تامین‌کننده"
            loading={retrying}
            onPress={onRetry}
          />
        ) : null}
      </View>
    </View>
  );
}
