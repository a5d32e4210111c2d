/*
 * Builds the row of tools for the studio home, in display order. Unlike the slides, a tool whose
 * operation is not live stays in the row and is only marked `dimmed`. Its `onPress` remains set,
 * so what a press on it does is up to the row and the opening.
 */
import type { StudioOperationType } from "@/domain/studio/operations";
import {
  BannerToolIcon,
  BatchToolIcon,
  BrandToolIcon,
  MannequinToolIcon,
  PostToolIcon,
  RemoveBgToolIcon,
  StagingToolIcon,
  StoryToolIcon,
  VirtualModelToolIcon,
} from "../tools/tool-icons";
import type { StudioTool } from "../tools/tools-row";
import type { StudioOpenings } from "./use-studio-openings";

type IsLive = (operation: StudioOperationType) => boolean;

export function studioHomeTools(
  isLive: IsLive,
  open: StudioOpenings,
  mayChooseProducts: boolean,
): StudioTool[] {
  // Dimmed only when both operations are off. If staging is off but background removal is live, it
  // stays bright.
  const batch = {
    key: "batch",
    label: "ساخت گروهی",
    icon: BatchToolIcon,
    dimmed: !isLive("PRODUCT_STAGING") && !isLive("REMOVE_BG"),
    onPress: open.batch,
  };
  // The batch tool is added only if `mayChooseProducts` is true. The brand tool depends on no
  // operation and is not dimmed, while the mannequin tool is dimmed in all cases.
  return [
    {
      key: "story",
      label: "استوری",
      icon: StoryToolIcon,
      dimmed: !isLive("SOCIAL_CONTENT"),
      onPress: () => open.socialTool("STORY"),
    },
    {
      key: "post",
      label: "پست",
      icon: PostToolIcon,
      dimmed: !isLive("SOCIAL_CONTENT"),
      onPress: () => open.socialTool("POST"),
    },
    {
      key: "staging",
      label: "استیج محصول",
      icon: StagingToolIcon,
      dimmed: !isLive("PRODUCT_STAGING"),
      onPress: () => open.tool("PRODUCT_STAGING"),
    },
    {
      key: "remove-bg",
      label: "حذف پس‌زمینه",
      icon: RemoveBgToolIcon,
      dimmed: !isLive("REMOVE_BG"),
      onPress: () => open.tool("REMOVE_BG"),
    },
    {
      key: "virtual-model",
      label: "مدل مجازی",
      icon: VirtualModelToolIcon,
      dimmed: !isLive("VIRTUAL_MODEL"),
      onPress: () => open.tool("VIRTUAL_MODEL"),
    },
    {
      key: "banner",
      label: "بنر و اسلایدر",
      icon: BannerToolIcon,
      dimmed: !isLive("BANNER_SLIDER"),
      // Called without an argument, because `open.banner` can also take a sample, as the sample
      // rows do.
      onPress: () => open.banner(),
    },
    ...(mayChooseProducts ? [batch] : []),
    { key: "brand", label: "برند من", icon: BrandToolIcon, onPress: open.brand },
    { key: "mannequin", label: "مانکن", icon: MannequinToolIcon, dimmed: true, onPress: open.mannequin },
  ];
}
