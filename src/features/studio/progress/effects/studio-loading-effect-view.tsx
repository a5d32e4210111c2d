/*
 * Picks the loading animation by `effect.kind` and hands it the fields of the effect together with
 * the shared progress state.
 */
import { CardStackEffect } from "./card-stack-effect";
import { LayoutEffect } from "./layout-effect";
import type { EffectProgress, StudioLoadingEffect } from "./loading-effect";
import { ScanEffect } from "./scan-effect";
import { SceneEffect } from "./scene-effect";
import { StoryEffect } from "./story-effect";

export function StudioLoadingEffectView({
  effect,
  ...state
}: EffectProgress & { effect: StudioLoadingEffect }) {
  // `state` is spread last, so its values win over fields of the same name in `effect`. An
  // unlisted kind renders nothing.
  switch (effect.kind) {
    case "stack":
      return <CardStackEffect {...effect} {...state} />;
    case "scan":
      return <ScanEffect {...effect} {...state} />;
    case "scene":
      return <SceneEffect {...effect} {...state} />;
    case "layout":
      return <LayoutEffect {...effect} {...state} />;
    case "story":
      return <StoryEffect {...effect} {...state} />;
    default:
      return null;
  }
}
