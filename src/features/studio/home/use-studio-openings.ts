/*
 * Decides what a tap on the start screen does. `studioAvailability` turns the server's list into a
 * lookup and a check, and `useStudioOpenings` builds on both: some functions push a route
 * directly, while those that go through `ifLive` first ask whether the operation is usable and
 * otherwise show a toast with the reason.
 */
import { useRouter } from "expo-router";
import { studioOperationPathname } from "@/domain/studio/flow-steps";
import {
  isStudioOperationUsable,
  type StudioOperation,
  type StudioOperationType,
  type StudioSocialFormat,
} from "@/domain/studio/operations";
import { haptic } from "@/ui/haptic";
import { Toast } from "@/ui/toast";

type Sample = { id: string };

/**
 * Tells which operations can be used now. Until the server's list has loaded, and after a failed refresh, all of them
 * count as usable.
 */
export function studioAvailability(operations: readonly StudioOperation[] | undefined, isKnown: boolean) {
  // An undefined list gives an empty map. If a type occurs twice, the later operation wins.
  const byType = new Map(operations?.map((operation) => [operation.operationType, operation]));
  return {
    byType,
    isLive: (type: StudioOperationType) => {
      const operation = byType.get(type);
      // Once the list is known, a type that is missing from it counts as not usable, just like one
      // that is switched off.
      return !isKnown || (operation !== undefined && isStudioOperationUsable(operation));
    },
  };
}

/** Returns the functions to call when the user taps a button or card on the studio's start screen. */
export function useStudioOpenings({ byType, isLive }: ReturnType<typeof studioAvailability>) {
  const router = useRouter();

  const tell = (text2: string) => Toast.show({ type: "info", text1: "استودیو", text2 });
  // `params` is spread last, so a key in it would replace `mode` or `format`. `format` is left out
  // of the route when it is not given.
  const open = (
    mode: StudioOperationType,
    params: Record<string, string> = {},
    format?: StudioSocialFormat,
  ) => {
    haptic.impact();
    router.push({
      pathname: studioOperationPathname(mode, format),
      params: { mode, ...(format ? { format } : {}), ...params },
    });
  };
  /** Opens the tool, or shows why it cannot be used. */
  const ifLive = (mode: StudioOperationType, openTool: () => void) => {
    // Only a tool that opens gives the haptic tap, since that happens in `open`; a refused one
    // shows just the toast.
    if (isLive(mode)) return openTool();
    const isAnnounced = byType.get(mode)?.availability === "COMING_SOON";
    tell(isAnnounced ? "این ابزار به‌زودی فعال می‌شود." : "این ابزار فعلاً در دسترس نیست.");
  };

  return {
    // Opens without asking `isLive`, as `staging` and `virtualModel` do; `socialTool`, `tool` and
    // `banner` ask first. The sample's id travels as `presetId` here, but as `exampleId` or
    // `modelId` for other operations.
    social: (format: StudioSocialFormat, sample?: Sample) =>
      open("SOCIAL_CONTENT", sample ? { presetId: sample.id } : {}, format),
    socialTool: (format: StudioSocialFormat) =>
      ifLive("SOCIAL_CONTENT", () => open("SOCIAL_CONTENT", {}, format)),
    tool: (mode: StudioOperationType) => ifLive(mode, () => open(mode)),
    banner: (sample?: Sample) =>
      ifLive("BANNER_SLIDER", () => open("BANNER_SLIDER", sample ? { exampleId: sample.id } : {})),
    staging: (sample?: Sample) => open("PRODUCT_STAGING", sample ? { exampleId: sample.id } : {}),
    virtualModel: (sample?: Sample) => open("VIRTUAL_MODEL", sample ? { modelId: sample.id } : {}),
    samples: (format: StudioSocialFormat) => router.push({ pathname: "/studio/samples", params: { format } }),
    runs: () => router.push("/studio/runs"),
    batch: () => router.push("/studio/batch"),
    brand: () => router.push("/studio/brand"),
    mannequin: () => tell("مانکن به‌زودی فعال می‌شود."),
  };
}

export type StudioOpenings = ReturnType<typeof useStudioOpenings>;
