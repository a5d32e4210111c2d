import { useEffect, useLayoutEffect, useRef, useState } from "react";
import { FormMagicFlow, type FormMagicHost, type FormMagicState, MAGIC_AT_REST } from "./magic-flow";
import { prepareImage, rotateImage } from "./magic-images";
import { useFormMagic } from "./request";
import { pagesOf } from "./source";
import type { FormMagicTarget } from "./targets";

/**
 * Returns the state and the functions for filling a form from a voice note or photos. Pass them to `FormMagicFab` and
 * `FormMagicReviewCard`.
 */
export function useFormMagicController<Target extends FormMagicTarget>(host: FormMagicHost<Target>) {
  const [state, publish] = useState<FormMagicState>(MAGIC_AT_REST);
  const reading = useFormMagic(host.target);
  // `flow` is created only once, so it needs this ref to read the form's latest values.
  const latest = useRef({ host, request: reading.mutateAsync });
  useLayoutEffect(() => {
    latest.current = { host, request: reading.mutateAsync };
  });
  const [flow] = useState(
    () =>
      new FormMagicFlow<Target>(
        () => latest.current.host,
        { request: (request) => latest.current.request(request), prepareImage, rotateImage },
        publish,
      ),
  );
  useEffect(() => () => flow.leave(), [flow]);

  return {
    ...state,
    target: host.target as FormMagicTarget,
    disabled: host.disabled === true,
    images: pagesOf(state.source),
    isProcessing: state.phase === "processing",
    open: flow.open,
    close: flow.close,
    chooseVoice: flow.chooseVoice,
    choosePhoto: flow.choosePhoto,
    onRecorded: flow.onRecorded,
    onPhotoPicked: flow.onPhotoPicked,
    onPhotoPickerClosed: flow.onPhotoPickerClosed,
    addPage: flow.addPage,
    removePage: flow.removePage,
    rotatePage: flow.rotatePage,
    retake: flow.retake,
    send: flow.send,
    cancelProcessing: flow.cancelProcessing,
    undo: flow.undo,
    dismissSession: flow.dismissSession,
    pickOption: flow.pickOption,
  };
}

export type FormMagicController = ReturnType<typeof useFormMagicController>;
