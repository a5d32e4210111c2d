import type { ReactNode } from "react";
import type { StudioInputImage } from "../../uploads/upload-queue";
import type { StudioFlowState } from "../engine/use-studio-flow";
import { StudioFlowScroll } from "./studio-flow-scroll";
import { StudioFlowStepIntro } from "./studio-flow-step-view";
import { StudioPhotoWarnings } from "./studio-photo-warnings";
import { StudioProductPhotosStep } from "./studio-product-photos-step";

type StudioFlowProductStepProps = {
  flow: StudioFlowState;
  images: readonly StudioInputImage[];
  onRetry: (localId: string) => void;
  title: string;
  description: string;
  tips: readonly string[];
  /** A choice above the photos, so that it is visible without scrolling. */
  firstChoice?: ReactNode;
  /** Further fields about the product, below the photos. */
  children?: ReactNode;
};

/** The first step of every flow: the photos of the product. */
export function StudioFlowProductStep({
  flow,
  images,
  onRetry,
  title,
  description,
  tips,
  firstChoice,
  children,
}: StudioFlowProductStepProps) {
  return (
    <StudioFlowScroll>
      <StudioFlowStepIntro title={title} description={description} />
      {firstChoice}
      <StudioProductPhotosStep
        images={images}
        maxImages={flow.maxProducts}
        onAdd={() => flow.openPicker("SOURCE")}
        onRemove={flow.removeProduct}
        onRetry={onRetry}
        tips={tips}
      />
      <StudioPhotoWarnings images={images} />
      {children}
    </StudioFlowScroll>
  );
}
