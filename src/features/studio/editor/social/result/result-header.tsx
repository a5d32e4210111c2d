/*
 * Draws the title bar of the result screen and, below it, the buttons that start a new project or
 * hand the selected picture to a product. Starting a project takes two steps: the button only
 * opens a dialog, and confirming there calls the session. Everything else is passed straight to
 * the parent's callbacks.
 */
import FilePlus from "lucide-react-native/icons/file-plus";
import History from "lucide-react-native/icons/history";
import Plus from "lucide-react-native/icons/plus";
import { useState } from "react";
import { View } from "react-native";
import type { StudioAsset } from "@/domain/studio/run";
import { AppButton } from "@/ui/app-button";
import { ConfirmDialog } from "@/ui/confirm-dialog";
import { HeaderBackButton } from "@/ui/header/header-back-button";
import { MobileScreenHeader, MobileScreenHeaderActionButton } from "@/ui/header/screen-header";
import { Icon } from "@/ui/icon";
import { isBusy } from "../session/social-state";
import type { SocialSessionView } from "../session/use-social-session";

type ResultHeaderProps = {
  session: SocialSessionView;
  /** The selected picture, once it is finished. */
  asset: StudioAsset | null;
  /**
   * Without it the header has no back button.
   */
  onBack?: () => void;
  onOpenProjects: () => void;
  /**
   * The button for this appears only if the callback is given and `asset` is not null, so the
   * callback always receives a finished picture.
   */
  onAcceptCandidate?: (asset: StudioAsset) => void;
};

export function ResultHeader({
  session,
  asset,
  onBack,
  onOpenProjects,
  onAcceptCandidate,
}: ResultHeaderProps) {
  // Whether the confirmation is open. `ConfirmDialog` changes it through `onOpenChange`, and since
  // it is not dismissible, the user has to choose one of its buttons.
  const [asksToStart, setAsksToStart] = useState(false);
  // A new project cannot be requested while the session is busy or may not create, so the dialog
  // cannot be opened from here then.
  return (
    <>
      <MobileScreenHeader
        title="خروجی"
        showBorder={false}
        rightAction={onBack ? <HeaderBackButton onPress={onBack} /> : null}
        leftAction={
          <MobileScreenHeaderActionButton accessibilityLabel="پروژه‌های قبلی" onPress={onOpenProjects}>
            <Icon as={History} />
          </MobileScreenHeaderActionButton>
        }
      />
      <View className="flex-row-reverse gap-2 px-4">
        <AppButton
          variant="secondary"
          icon={FilePlus}
          label="پروژه جدید"
          disabled={isBusy(session.state) || !session.mayCreate}
          onPress={() => setAsksToStart(true)}
          className="flex-1"
        />
        {asset && onAcceptCandidate ? (
          <AppButton
            icon={Plus}
            label="افزودن به محصول"
            onPress={() => onAcceptCandidate(asset)}
            className="flex-1"
          />
        ) : null}
      </View>
      <ConfirmDialog
        open={asksToStart}
        onOpenChange={setAsksToStart}
        title="شروع پروژه جدید؟"
        description="تغییرات ناتمام کنار گذاشته می‌شوند. خروجی ساخته‌شده در پروژه‌های قبلی باقی می‌ماند."
        confirmLabel="شروع پروژه جدید"
        cancelLabel="ادامه ویرایش"
        confirmTone="danger"
        dismissible={false}
        onConfirm={session.startNewProject}
      />
    </>
  );
}
