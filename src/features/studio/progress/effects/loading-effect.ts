/** What the user sees of their own pictures while the studio works on them. An address that is missing leaves its layer out. */
export type StudioLoadingEffect =
  | { kind: "stack"; images: readonly string[]; inset: string | null }
  | { kind: "scan"; image: string | null; background: "transparent" | "white" }
  | { kind: "scene"; scene: string | null; product: string | null }
  /** `aspectRatio` is width divided by height. */
  | { kind: "layout"; background: string | null; product: string | null; aspectRatio: number }
  | { kind: "story"; background: string | null; products: readonly string[] };

/** What every scene is told besides. */
export type EffectProgress = {
  /** From 0 to 1. */
  progress: number;
  /** False once there is nothing left to wait for. */
  animate: boolean;
};
