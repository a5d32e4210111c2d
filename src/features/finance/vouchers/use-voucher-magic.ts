/*
 * Connects the voucher form to the shared form magic controller. It offers the form's current
 * state to the planner, writes the planned state back through `replace`, and hands the controller
 * a way to undo it.
 */
import { todayIso } from "@/domain/dates/jalali";
import { usePriceFormatter } from "@/money/price-formatter";
import { accountsOfTypes } from "../documents/account-choice";
import { applyVoucherPick, planVoucherMagic, type VoucherMagicState } from "../form-magic/plan-voucher";
import { useFormMagicController } from "../form-magic/use-form-magic-controller";
import type { VoucherFormState, VoucherOpening } from "./use-voucher-form";
import { accountTypesForMethod } from "./voucher-options";
import { withMagicState, withoutMagicState } from "./voucher-values";

type Options = {
  form: VoucherFormState;
  initialMethod: VoucherOpening["method"];
  /** Whether the form was opened specifically for a receipt or a payment. Form magic must then not change that. */
  directionFixed: boolean;
  disabled: boolean;
};

/** Returns the state and functions for filling a receipt or payment from a voice note or photos. */
export function useVoucherMagic({ form, initialMethod, directionFixed, disabled }: Options) {
  const { values, party, replace } = form;
  const { businessCurrencyCode: currencyCode } = usePriceFormatter();
  // Uses the resolved party, because `values.party` is null while the party comes from the route.
  // Without this, finding that same party again would count as choosing another one.
  const shown = { ...values, party };
  const state: VoucherMagicState = { ...shown, issued: { ...values.issued, leafId: form.leaves.leafId } };
  return useFormMagicController({
    target: "treasury-voucher",
    disabled,
    // A null direction leaves the choice to form magic.
    getContext: () => ({ direction: directionFixed ? values.direction : null, today: todayIso() }),
    apply: (result) => {
      const plan = planVoucherMagic(state, result, {
        directionFixed,
        initialMethod,
        currencyCode,
        // Takes the method and direction as arguments, because the plan may settle on others than
        // those now in the form.
        accountIdsFor: (method, direction) =>
          new Set(
            accountsOfTypes(form.accountsQuery.accounts, accountTypesForMethod(method, direction)).map(
              ({ id }) => id,
            ),
          ),
        today: todayIso(),
      });
      replace(() => withMagicState(shown, plan.next));
      // Restores `values`, not `shown`, so a party from the route returns to being untouched.
      return { plan, undo: () => replace((current) => withoutMagicState(current, values)) };
    },
    pick: (pick) => replace(() => withMagicState(shown, applyVoucherPick(state, pick))),
  });
}
