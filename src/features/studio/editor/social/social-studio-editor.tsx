/*
 * Runs one editing session and shows it on one of two screens: the composer while no run is
 * loaded, the result once there is one. The outer component settles the business and the draft
 * key, and the inner one creates the session. That session object is handed to the screens and the
 * sheets, so a preset or product picked in a sheet reaches the composer through shared state.
 * Leaving the editor and opening another project both take unfinished work into account before it
 * is dropped.
 */
import { useState } from "react";
import { usePermissions } from "@/core/access/permission-checks";
import { useBusinessStore } from "@/core/session/business-store";
import type { StudioAsset, StudioRun } from "@/domain/studio/run";
import { ImagePickerBottomSheet } from "@/media/pictures/image-picker-bottom-sheet";
import { ConfirmDialog } from "@/ui/confirm-dialog";
import { useFormExit } from "@/ui/form/use-form-exit";
import { studioDraftKey } from "../../drafts/draft-key";
import { studioLeaveWords } from "../../flows/leave-words";
import { useStudioLeaveNotice } from "../../runs/use-studio-leave-notice";
import { DraftsGate } from "../drafts-gate";
import { CatalogSheet } from "./composer/catalog-sheet";
import { SocialComposer } from "./composer/social-composer";
import { useImagePick } from "./composer/use-image-pick";
import { useProductImage } from "./composer/use-product-image";
import { ProjectsSheet } from "./result/projects-sheet";
import { SocialResult } from "./result/social-result";
import { PresetBrowser } from "./samples/preset-browser";
import { RenamePresetSheet } from "./samples/rename-preset-sheet";
import { usePresetChoice } from "./samples/use-preset-choice";
import { isBusy } from "./session/social-state";
import { type SocialSessionOptions, useSocialSession } from "./session/use-social-session";

/**
 * The two omitted options are worked out by `SocialStudioEditor` itself, so a caller cannot pass a
 * draft key that disagrees with the current business.
 */
type SocialStudioEditorProps = Omit<SocialSessionOptions, "businessId" | "draftKey"> & {
  onBack?: () => void;
  /** Adds a finished picture to the product that the editor was opened for. */
  onAcceptCandidate?: (asset: StudioAsset) => void;
};

/** Editor for posts and stories. Shows the composer until there is a run, then its pictures and versions. */
export function SocialStudioEditor(props: SocialStudioEditorProps) {
  const businessId = useBusinessStore(({ currentBusinessId }) => currentBusinessId);
  // Also serves as the React key below. `useSocialSession` reads its starting state in `useState`
  // initializers, which run once per mount, so another draft can only be loaded by remounting.
  // Without the key, a changed product or picture would keep the old session and save it under the
  // new draft key.
  const draftKey = studioDraftKey(businessId, props.sourceProductId, props.initialAssetId);
  return (
    <DraftsGate loadingLabel="بازیابی پیش‌نویس">
      {businessId ? (
        <SocialStudioEditorSession key={draftKey} {...props} businessId={businessId} draftKey={draftKey} />
      ) : null}
    </DraftsGate>
  );
}

/**
 * `launch` keeps all props except the two callbacks, including `businessId` and `draftKey`, and
 * goes to the session as its options.
 */
function SocialStudioEditorSession({
  onBack,
  onAcceptCandidate,
  ...launch
}: SocialStudioEditorProps & SocialSessionOptions) {
  const session = useSocialSession(launch);
  const { state, run, uploads } = session;
  useStudioLeaveNotice(run);
  // A failed build does not count as busy, so the words for leaving then are those for an idle
  // editor. `session.discard` also stops later saves; if it only deleted the draft, the next state
  // change would store the work again.
  const exit = useFormExit({
    isUnsaved: session.isUnfinished,
    words: studioLeaveWords(isBusy(state)),
    onDiscard: session.discard,
    onClose: onBack,
  });
  // Stays undefined without `onBack`, so the screens get no handler for going back. Otherwise they
  // get `exit.close` instead of `onBack`, which would bypass the question about unfinished work.
  const back = onBack && exit.close;
  const [showsProjects, setShowsProjects] = useState(false);
  const openProjects = () => setShowsProjects(true);
  /** The project to open once the user has confirmed that unfinished work may be discarded; null if none. */
  const [projectToOpen, setProjectToOpen] = useState<StudioRun | null>(null);
  // These three hooks are called here and not in the composer because their sheets are rendered
  // beside it. One instance of each supplies both the composer and the sheet with the same open
  // flag and handlers.
  const presetChoice = usePresetChoice(session);
  const imagePick = useImagePick(uploads);
  const productImage = useProductImage(session);
  const { can, unknown } = usePermissions();
  // While permissions are unknown, renaming is offered, in line with `mayCreate` in the session.
  // If it is refused, the preset browser gets no rename handler.
  const mayManagePrompts = unknown || can("studio.manage");

  // While a run is still being fetched, `run` is null and the composer shows. Accepting a picture
  // needs a source product, so the callback is withheld without one, even though the caller passed
  // it. A project picked while work is unfinished waits in `projectToOpen` until the dialog is
  // confirmed; otherwise it opens at once.
  return (
    <>
      {run ? (
        <SocialResult
          session={session}
          onBack={back}
          onOpenProjects={openProjects}
          onAcceptCandidate={launch.sourceProductId ? onAcceptCandidate : undefined}
        />
      ) : (
        <SocialComposer
          session={session}
          launch={launch}
          presetChoice={presetChoice}
          imagePick={imagePick}
          productImage={productImage}
          onBack={back}
          onOpenProjects={openProjects}
        />
      )}
      <PresetBrowser
        session={session}
        visible={presetChoice.isOpen}
        onClose={presetChoice.close}
        onShowAll={presetChoice.showAll}
        onRename={mayManagePrompts ? presetChoice.rename : undefined}
      />
      <RenamePresetSheet preset={presetChoice.renamed} onClose={presetChoice.endRename} />
      <CatalogSheet
        visible={productImage.isOpen}
        onClose={productImage.close}
        title="افزودن محصول"
        searchLabel="جستجوی محصول برای افزودن تصویر"
        rowLabel={(name) => `افزودن محصول ${name}`}
        emptyTexts={{ search: "محصولی با این نام پیدا نشد.", catalog: "محصولی ثبت نشده است." }}
        isBusy={productImage.isBusy}
        message={productImage.message}
        onPick={(id) => void productImage.addCatalogProduct(id)}
      />
      <ImagePickerBottomSheet
        isOpen={imagePick.isOpen}
        onOpenChange={(isOpen) => !isOpen && imagePick.close()}
        onSelect={imagePick.take}
        title={imagePick.title}
        selectionLimit={imagePick.selectionLimit}
        deferCompression
        includeBusinessGallery
      />
      <ProjectsSheet
        visible={showsProjects}
        onClose={() => setShowsProjects(false)}
        onOpen={(project) =>
          session.isUnfinished ? setProjectToOpen(project) : session.openProject(project)
        }
      />
      <ConfirmDialog
        open={projectToOpen !== null}
        onOpenChange={() => setProjectToOpen(null)}
        title="باز کردن پروژه قبلی؟"
        description="تغییرات ناتمام کنار گذاشته می‌شوند."
        confirmLabel="باز کردن پروژه"
        cancelLabel="ادامه ویرایش"
        confirmTone="danger"
        dismissible={false}
        onConfirm={() => projectToOpen && session.openProject(projectToOpen)}
      />
      {exit.question}
    </>
  );
}
