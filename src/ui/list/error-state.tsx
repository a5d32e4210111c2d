import CloudOff from "lucide-react-native/icons/cloud-off";
import { getUserFacingErrorMessage } from "@/core/errors";
import { EmptyState } from "./empty-state";

type ErrorStateProps = {
  /** Says what could not be loaded, for example "خطا در بارگذاری محصولات". */
  title?: string;
  error?: unknown;
  onRetry: () => void;
};

/** Shown in place of content that failed to load. */
export function ErrorState({ title = "خطا در بارگذاری اطلاعات", error, onRetry }: ErrorStateProps) {
  return (
    <EmptyState
      icon={CloudOff}
      tone="danger"
      title={title}
      message={getUserFacingErrorMessage(error, "اتصال اینترنت را بررسی کنید.")}
      actionLabel="تلاش دوباره"
      onAction={onRetry}
    />
  );
}
