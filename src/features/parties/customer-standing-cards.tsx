/*
 * Provides the cards and the button that restore, activate or deactivate a customer. Each action
 * passes through one wrapper that adds haptic feedback and reports whether it is running.
 * Activation and deactivation share a hook that differs only in the target state and the fallback
 * error text. Users known to lack the edit right still see the notices, but not the buttons.
 */
import Ban from "lucide-react-native/icons/ban";
import CircleCheck from "lucide-react-native/icons/circle-check";
import Undo2 from "lucide-react-native/icons/undo-2";
import { View } from "react-native";
import { usePermissions } from "@/core/access/permission-checks";
import { getUserFacingErrorMessage } from "@/core/errors";
import { useRestoreCustomer, useSetCustomerActive } from "@/records/customers/api";
import { AppButton } from "@/ui/app-button";
import { useSubmitOnce } from "@/ui/form/use-submit-once";
import { haptic } from "@/ui/haptic";
import { Text } from "@/ui/text";
import { ConfirmedAction } from "./confirmed-action";
import { DEACTIVATE_CONFIRM_LABEL, DEACTIVATE_HINT, StandingNotice } from "./standing";

/**
 * Unknown permissions count as permission, so the buttons do not stay hidden while permissions are
 * being determined.
 */
function useMayEdit() {
  const { unknown, can } = usePermissions();
  return unknown || can("customers.edit");
}

/**
 * Returns a function that runs `change` with haptic feedback, and whether the change is running. The function never
 * rejects: the mutation or the component shows the error.
 */
function useChangeWithHaptics<Input>(change: (input: Input) => Promise<unknown>) {
  // The impact is felt at once, before the request starts; success or error feedback follows when
  // it settles. Passing both handlers to one `then` also absorbs the rejection, so callers such as
  // `onPress` can ignore the returned promise.
  const { submit, isSubmitting } = useSubmitOnce(async (input: Input) => {
    haptic.impact();
    await change(input).then(haptic.success, haptic.error);
  });
  return [submit, isSubmitting] as const;
}

/**
 * `useMayEdit` is called inside the JSX below. That keeps to the rules of hooks because the
 * component has no earlier return and the call runs on every render; do not move it behind a
 * condition.
 */
export function CustomerArchivedCard({ customerId }: { customerId: number }) {
  const { mutateAsync } = useRestoreCustomer();
  const [restore, isRestoring] = useChangeWithHaptics(mutateAsync);
  return (
    <StandingNotice text="این مشتری بایگانی شده است: در فهرست و انتخاب مشتری نیست، ولی سفارش‌ها و حسابش دست‌نخورده می‌ماند.">
      {useMayEdit() ? (
        <AppButton
          variant="outline"
          icon={Undo2}
          label="بازگردانی از بایگانی"
          accessibilityLabel="بازگردانی مشتری از بایگانی"
          loading={isRestoring}
          onPress={() => restore(customerId)}
        />
      ) : null}
    </StandingNotice>
  );
}

/**
 * Binds the customer and the target state, so the returned `change` takes no input and can be
 * passed straight to a button: a press event given to it is ignored. `failure` is null while a
 * change is running, which removes the message of an earlier failed attempt during a retry.
 */
function useActivation(customerId: number, active: boolean) {
  const { mutateAsync, error } = useSetCustomerActive();
  const [change, isChanging] = useChangeWithHaptics(mutateAsync);
  const fallback = active ? "فعال‌کردن مشتری انجام نشد." : "غیرفعال‌کردن مشتری انجام نشد.";
  return {
    change: () => change({ id: customerId, active }),
    isChanging,
    failure: error && !isChanging ? getUserFacingErrorMessage(error, fallback) : null,
  };
}

/**
 * Renders nothing for null, so callers can place it without a condition. The live region lets a
 * screen reader announce a failure that appears after the press.
 */
function Failure({ text }: { text: string | null }) {
  if (!text) return null;
  return (
    <Text
      selectable
      accessibilityRole="alert"
      accessibilityLiveRegion="polite"
      className="text-[13px] text-warning-text"
    >
      {text}
    </Text>
  );
}

/**
 * The failure text stands outside the permission check, so it does not depend on the button being
 * shown.
 */
export function CustomerInactiveCard({ customerId }: { customerId: number }) {
  const { change, isChanging, failure } = useActivation(customerId, true);
  return (
    <StandingNotice text="این مشتری غیرفعال است: در انتخاب مشتری برای فروش و سندهای تازه نمی‌آید، ولی سفارش‌ها و حسابش دست‌نخورده می‌ماند.">
      <Failure text={failure} />
      {useMayEdit() ? (
        <AppButton
          variant="outline"
          icon={CircleCheck}
          label="فعال‌سازی"
          accessibilityLabel="فعال‌سازی مشتری"
          loading={isChanging}
          onPress={change}
        />
      ) : null}
    </StandingNotice>
  );
}

/**
 * Both hooks run before the early return, which keeps their order the same when the permission
 * changes between renders. Deactivating goes through a confirmation, unlike activating, which
 * starts on the first press.
 */
export function DeactivateCustomer({ customerId, name }: { customerId: number; name: string }) {
  const { change, isChanging, failure } = useActivation(customerId, false);
  if (!useMayEdit()) return null;
  return (
    <View className="gap-2">
      <Failure text={failure} />
      <ConfirmedAction
        icon={Ban}
        label="غیرفعال‌کردن"
        accessibilityLabel="غیرفعال‌کردن مشتری"
        isRunning={isChanging}
        title={`غیرفعال‌کردن «${name}»`}
        description={`مشتری ${DEACTIVATE_HINT}`}
        confirmLabel={DEACTIVATE_CONFIRM_LABEL}
        onConfirm={change}
      />
    </View>
  );
}
