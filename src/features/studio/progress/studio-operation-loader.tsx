import type { ComponentType } from "react";
import { BannerScene } from "./scenes/banner-scene";
import { GhostMannequinScene } from "./scenes/ghost-mannequin-scene";
import { RemoveBgScene } from "./scenes/remove-bg-scene";
import type { SceneProps } from "./scenes/scene";
import { StagingScene } from "./scenes/staging-scene";
import { VirtualModelScene } from "./scenes/virtual-model-scene";

const SCENES: Record<string, ComponentType<SceneProps>> = {
  REMOVE_BG: RemoveBgScene,
  BANNER_SLIDER: BannerScene,
  VIRTUAL_MODEL: VirtualModelScene,
  GHOST_MANNEQUIN: GhostMannequinScene,
};

/** A small animation of what the studio is doing. Operations without a scene of their own show `StagingScene`. */
export function StudioOperationLoader({
  operationType,
  ...scene
}: SceneProps & { operationType?: string | null }) {
  const Scene = SCENES[operationType ?? ""] ?? StagingScene;
  return <Scene {...scene} />;
}
