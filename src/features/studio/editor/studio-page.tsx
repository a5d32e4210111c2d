/*
 * Decides which editor to show and turns the route parameters into its launch options. A post
 * opened by the route goes straight to the post editor; otherwise the free editor comes first and
 * can hand over its photo through `setPostOf`.
 */
import { useState } from "react";
import { useBusinessStore } from "@/core/session/business-store";
import type { StudioAsset } from "@/domain/studio/run";
import { useSafeBack } from "@/ui/use-safe-back";
import { NewWorkGate } from "../new-work-gate";
import { positiveId } from "../positive-id";
import { DraftsGate } from "./drafts-gate";
import { useEditorKey, useEditorParams } from "./editor-params";
import { FreeEditor } from "./free/free-editor";
import { SocialStudioEditor } from "./social/social-studio-editor";
import { useGiveToProduct } from "./use-give-to-product";

/** The studio without guided steps: the post and story editor, or the free editor with all other tools. */
export function StudioPage() {
  // A new key remounts the session below, which also forgets a switch from the free editor to a
  // post.
  const key = useEditorKey(useBusinessStore(({ currentBusinessId }) => currentBusinessId));
  const { runId } = useEditorParams();
  return (
    <NewWorkGate runId={positiveId(runId)}>
      <DraftsGate loadingLabel="بازیابی استودیو">
        <StudioPageSession key={key} />
      </DraftsGate>
    </NewWorkGate>
  );
}

function StudioPageSession() {
  const launch = useEditorParams();
  const leave = useSafeBack("/studio");
  const giveToProduct = useGiveToProduct(launch.sourceProductId);
  const isPost = launch.mode === "SOCIAL_CONTENT";
  /** Set when the user switches from the free editor to a post. `photo` is the free editor's photo, if it had one. */
  const [postOf, setPostOf] = useState<{ photo: StudioAsset | null } | null>(null);

  if (!isPost && !postOf) return <FreeEditor launch={launch} onBack={leave} onOpenPost={setPostOf} />;
  // After a switch, the free editor's photo replaces the one from the route, even if it is null.
  // Empty ids become undefined below, so the editor starts without a picture. Going back from such
  // a post clears `postOf` and returns to the free editor instead of leaving the studio.
  const photo = postOf ? postOf.photo : { id: launch.inputAssetId, url: launch.inputAssetUrl };
  return (
    <SocialStudioEditor
      sourceProductId={launch.sourceProductId || undefined}
      initialAssetId={photo?.id || undefined}
      initialAssetUrl={photo?.url}
      launchFormat={isPost ? formatOf(launch.format) : undefined}
      launchPresetId={(isPost && launch.presetId) || undefined}
      launchRunId={(isPost && positiveId(launch.runId)) || undefined}
      onBack={isPost ? leave : () => setPostOf(null)}
      onAcceptCandidate={(asset) => giveToProduct(asset, "OTHER")}
    />
  );
}

/**
 * Other values, such as an empty parameter, give undefined, so no launch format is imposed.
 */
const formatOf = (format: string) => (format === "STORY" || format === "POST" ? format : undefined);
