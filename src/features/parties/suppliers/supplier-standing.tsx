/*
 * Shows whether a supplier is archived or inactive and offers the actions that change this. Both
 * components take the same callbacks and start them through `run` of the `actions` object, whose
 * `running` value names the action in progress. Given the same `actions`, a request started in one
 * component also disables the buttons of the other. An action whose callback is undefined gets no
 * button.
 */
import Ban from "lucide-react-native/icons/ban";
import CircleCheck from "lucide-react-native/icons/circle-check";
import Trash2 from "lucide-react-native/icons/trash-2";
import Undo2 from "lucide-react-native/icons/undo-2";
import { AppButton } from "@/ui/app-button";
import { ConfirmedAction } from "../confirmed-action";
import { DEACTIVATE_CONFIRM_LABEL, DEACTIVATE_HINT, StandingNotice } from "../standing";
import type { SupplierActions } from "./use-supplier-actions";

type SupplierStandingProps = {
  actions: SupplierActions;
  archived: boolean;
  inactive: boolean;
  /** Each of these three is undefined for a new supplier, or if the user may not perform that action. */
  onDelete?: () => Promise<unknown>;
  onRestore?: () => Promise<unknown>;
  /**
   * One callback serves both directions: the notice passes true to activate, the removal buttons
   * pass false to deactivate.
   */
  onSetActive?: (active: boolean) => Promise<unknown>;
};

/** The notice above the fields if the supplier is archived or inactive. */
export function SupplierNotice(props: SupplierStandingProps) {
  const { archived, inactive, onRestore, onSetActive } = props;
  const { run, running } = props.actions;
  // Archived takes precedence over inactive. A supplier that is both shows only the archive
  // notice, and the activation button appears once `archived` turns false while `inactive` is
  // still true.
  if (archived) {
    return (
      <StandingNotice text="این تامین‌کننده بایگانی شده است: در فهرست و انتخاب تامین‌کننده نیست، ولی سندها و حسابش دست‌نخورده می‌ماند.">
        {onRestore ? (
          <AppButton
            variant="outline"
            icon={Undo2}
            label="بازگردانی از بایگانی"
            loading={running === "restore"}
            disabled={running !== null}
            onPress={() => run("restore", onRestore)}
          />
        ) : null}
      </StandingNotice>
    );
  }
  if (!inactive) return null;
  return (
    <StandingNotice text="این تامین‌کننده غیرفعال است: در سندهای تازه پیشنهاد نمی‌شود، ولی سندها و حسابش دست‌نخورده می‌ماند.">
      {onSetActive ? (
        <AppButton
          variant="outline"
          icon={CircleCheck}
          label="فعال‌سازی"
          loading={running === "activate"}
          disabled={running !== null}
          onPress={() => run("activate", () => onSetActive(true))}
        />
      ) : null}
    </StandingNotice>
  );
}

/** The buttons that deactivate or delete the supplier, shown below the fields. */
export function SupplierRemoval(props: SupplierStandingProps & { name: string }) {
  const { archived, inactive, onDelete, onSetActive, name } = props;
  // After a successful deletion `run` leaves `running` at "delete", so these buttons stay disabled
  // while the form closes. After a failure it returns to null and they can be pressed again.
  const { run, running } = props.actions;
  // An archived supplier gets neither button; what remains for it is the restore button of
  // `SupplierNotice`.
  if (archived) return null;
  return (
    <>
      {onSetActive && !inactive ? (
        <ConfirmedAction
          icon={Ban}
          label="غیرفعال‌کردن"
          isRunning={running === "deactivate"}
          isDisabled={running !== null}
          title={`غیرفعال‌کردن «${name}»`}
          description={`تامین‌کننده ${DEACTIVATE_HINT}`}
          confirmLabel={DEACTIVATE_CONFIRM_LABEL}
          onConfirm={() => run("deactivate", () => onSetActive(false))}
        />
      ) : null}
      {onDelete ? (
        <ConfirmedAction
          icon={Trash2}
          label="حذف تامین‌کننده"
          isRunning={running === "delete"}
          isDisabled={running !== null}
          isDestructive
          title={`حذف «${name}»`}
          description="تامین‌کننده‌ای که سند یا حساب دارد حذف نمی‌شود و به بایگانی می‌رود."
          confirmLabel="حذف شود"
          onConfirm={() => run("delete", onDelete)}
        />
      ) : null}
    </>
  );
}
