/*
 * Renders the studio's screen header with the back button on the right and an optional export
 * action on the left.
 */
import { HeaderBackButton } from "@/ui/header/header-back-button";
import { MobileScreenHeader, MobileScreenHeaderPrimaryAction } from "@/ui/header/screen-header";

type StudioHeaderProps = {
  title: string;
  onBack: () => void;
  /**
   * Loading also disables the action. `disabled` is set after the spread, so the combined value
   * replaces the one passed in.
   */
  exportAction?: { label: string; onPress: () => void; disabled?: boolean; loading?: boolean };
};

export function StudioHeader({ title, onBack, exportAction }: StudioHeaderProps) {
  return (
    <MobileScreenHeader
      title={title}
      rightAction={<HeaderBackButton onPress={onBack} />}
      leftAction={
        exportAction ? (
          <MobileScreenHeaderPrimaryAction
            {...exportAction}
            disabled={exportAction.disabled || exportAction.loading}
            keepLabelWhileLoading
          />
        ) : null
      }
    />
  );
}
