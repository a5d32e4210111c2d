/*
 * Renders the card that archives the practice copy, and deals with the outcome of the request. The
 * button only opens the dialog, and confirming there runs `archive`. After a success, or a failure
 * that leaves the outcome open, `archive` calls `followSandboxChange`, so that the user isn't left
 * inside a copy that is gone.
 */
import { useQueryClient } from "@tanstack/react-query";
import Archive from "lucide-react-native/icons/archive";
import { useState } from "react";
import { isRefused } from "@/core/http/reply";
import { SANDBOX_COPY } from "@/domain/sandbox/sandbox-copy";
import { AppButton } from "@/ui/app-button";
import { ConfirmDialog } from "@/ui/confirm-dialog";
import { haptic, withImpact } from "@/ui/haptic";
import { Text } from "@/ui/text";
import { Toast } from "@/ui/toast";
import { sandboxKeys, useArchiveSandbox } from "../api";
import { followSandboxChange } from "../reload-businesses";
import { Card, CardTitle } from "./card";

type ArchiveCardProps = { wasInside: boolean; liveBusinessId: string | null; isBuilding: boolean };

/** Archives the practice copy, after a confirmation. */
export function ArchiveCard({ wasInside, liveBusinessId, isBuilding }: ArchiveCardProps) {
  const client = useQueryClient();
  const [isAsking, setAsking] = useState(false);
  const { mutateAsync, isPending } = useArchiveSandbox();

  // `archive` keeps the props of the render it was started from. `wasInside` and `liveBusinessId`
  // therefore still describe the place before the request, even if the card renders again
  // meanwhile.
  const archive = async () => {
    try {
      // Only the request is inside the `try`, so an error in the later steps isn't reported as a
      // failed archive.
      await mutateAsync();
    } catch (error) {
      haptic.error();
      const text2 = error instanceof Error ? error.message : "";
      Toast.show({ type: "error", text1: SANDBOX_COPY.archiveError, text2 });
      // Unless the server rejected the request, it may have archived the copy, and moved a user who was inside the copy
      // to the live shop.
      if (!isRefused(error)) await followSandboxChange({ wasInside, liveBusinessId });
      return;
    }
    haptic.success();
    Toast.show({ type: "success", text1: SANDBOX_COPY.archived });
    await followSandboxChange({ wasInside, liveBusinessId });
    // This comes after the move, so active sandbox queries refetch once the current business has
    // settled.
    await client.invalidateQueries({ queryKey: sandboxKeys.all });
  };

  return (
    <>
      <Card tone="danger">
        <CardTitle>{SANDBOX_COPY.archive}</CardTitle>
        <Text className="text-[13px] text-muted-foreground">{SANDBOX_COPY.archiveHint}</Text>
        <AppButton
          variant="remove"
          icon={Archive}
          label={SANDBOX_COPY.archive}
          disabled={isPending || isBuilding}
          onPress={withImpact(() => setAsking(true))}
        />
      </Card>
      <ConfirmDialog
        open={isAsking}
        onOpenChange={setAsking}
        title={SANDBOX_COPY.archiveTitle}
        description={SANDBOX_COPY.archiveBody}
        confirmLabel={isPending ? "در حال خاموش کردن…" : SANDBOX_COPY.archiveConfirm}
        cancelLabel="انصراف"
        confirmTone="danger"
        dismissible={false}
        onConfirm={archive}
      />
    </>
  );
}
