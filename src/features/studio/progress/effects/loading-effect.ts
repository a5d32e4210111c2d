/** The animation shown during a build, made from the chosen pictures. Pictures whose URL is null are left out. */
export type StudioLoadingEffect =
  | { kind: "stack"; images: readonly string[]; inset: string | null }
  | { kind: "scan"; image: string | null; background: "transparent" | "white" }
  | { kind: "scene"; scene: string | null; product: string | null }
  /** `aspectRatio` is width divided by height. */
  | { kind: "layout"; background: string | null; product: string | null; aspectRatio: number }
  | { kind: "story"; background: string | null; products: readonly string[] };

/** Props shared by all loading effects. */
export type EffectProgress = {
  /** From 0 to 1. */
  progress: number;
  /** False once the build has failed. */
  animate: boolean;
};
