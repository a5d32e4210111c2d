/*
 * Decides which of a record's offered actions remain, and carries them out. Deleting depends on a
 * permission and goes through a confirmation dialog held in state, while other actions depend on
 * access to the record's screen and navigate there.
 */
import { router } from "expo-router";
import { useState } from "react";
import { usePermissions, useRouteAccess } from "@/core/access/permission-checks";
import type { CardRow } from "@/domain/assistant/card-data";
import { ENTITY_DELETE_PERMISSION, ENTITY_SCREEN_ROUTE, entityPath } from "../entity-access";
import { DeleteRecordDialog, isDeletable } from "./delete-record-dialog";
import type { EntityAction } from "./entity-card";

/**
 * Returns functions that list and run the actions that the user may take on a reply's records. Callers must render
 * `question`, the delete confirmation.
 */
export function useCardActions() {
  const { can, unknown } = usePermissions();
  const { canOpen } = useRouteAccess();
  const [asked, setAsked] = useState<{ row: CardRow; isOpen: boolean } | null>(null);

  const mayDelete = ({ entityType }: CardRow) => {
    const permission = ENTITY_DELETE_PERMISSION[entityType];
    // An entity type without a permission entry can't be deleted, even while permissions are
    // `unknown`. For the other types, `unknown` counts as allowed.
    return permission !== undefined && (unknown || can(permission));
  };
  const actionsOf = (row: CardRow) =>
    (row.data.actions ?? []).filter((action) =>
      action === "delete" ? mayDelete(row) : canOpen(ENTITY_SCREEN_ROUTE[row.entityType]),
    );
  const run = (row: CardRow, action: EntityAction) => {
    if (action === "delete") setAsked({ row, isOpen: true });
    else router.push(entityPath(row.entityType, row.data.id));
  };
  // Closing changes only `isOpen` and keeps the row, so the dialog stays mounted with its record.
  // The key mounts a new dialog when the entity type changes.
  const question =
    asked && isDeletable(asked.row.entityType) ? (
      <DeleteRecordDialog
        key={asked.row.entityType}
        entityType={asked.row.entityType}
        id={asked.row.data.id}
        isOpen={asked.isOpen}
        onClose={() => setAsked({ ...asked, isOpen: false })}
      />
    ) : null;
  return { actionsOf, run, question };
}
