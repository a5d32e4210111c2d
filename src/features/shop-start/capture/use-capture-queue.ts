import { useEffect, useState } from "react";
import { useStore } from "zustand";
import { CaptureQueue, remainingPhotos } from "./capture-queue";
import { countShots } from "./shot";

/** Creates the queue for the photos added on this screen, and closes it on unmount. */
export function useCaptureQueue() {
  const [queue] = useState(() => new CaptureQueue());
  const state = useStore(queue.state);
  useEffect(() => {
    queue.open();
    return () => queue.close();
  }, [queue]);
  return {
    ...state,
    ...countShots(state.shots),
    intakeReady: state.intake !== null,
    remaining: remainingPhotos(state),
    queue,
  };
}
