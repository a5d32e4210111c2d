/*
 * Feeds the queue from the camera and the gallery. Both paths first check that photos are still
 * accepted and that the same action is not already running. They then run inside `queue.gather`,
 * so that finishing also waits for photos that have not reached the queue yet.
 */
import { useRef, useState } from "react";
import { getUserFacingErrorMessage } from "@/core/errors";
import { pickImagesFromLibrary } from "@/media/pictures/pick-image";
import { haptic } from "@/ui/haptic";
import { Toast } from "@/ui/toast";
import { type CaptureQueue, remainingPhotos } from "./capture-queue";
import type { ShelfCameraHandle } from "./shelf-camera";

/** Lets the user add photos to the queue, from the camera and from the gallery. */
export function useShelfPhotos(queue: CaptureQueue, takesPhotos: () => boolean) {
  const camera = useRef<ShelfCameraHandle>(null);
  // Refs rather than state, so that a second tap is stopped even before the next render.
  const isTaking = useRef(false);
  const isPicking = useRef(false);
  const [isGalleryOpen, setGalleryOpen] = useState(false);

  const takePhoto = async (view: ShelfCameraHandle) => {
    try {
      const photo = await view.takePhoto();
      if (!photo?.uri) return;
      const { uri, width, height } = photo;
      // Not awaited: `add` puts the photo in the queue right away, and the next one can be taken
      // while this one is being compressed.
      void queue.add({ uri, width, height, mimeType: "image/jpeg" });
    } catch {
      haptic.error();
      Toast.show({ type: "error", text1: "عکس گرفته نشد", text2: "یک بار دیگر امتحان کن." });
    }
  };

  const pickPhotos = async () => {
    try {
      // Asks for at least one photo even if no place is left; `add` then turns it away.
      const limit = Math.max(1, remainingPhotos(queue.state.getState()));
      const photos = await pickImagesFromLibrary(limit);
      for (const photo of photos) await queue.add(photo, { compressed: true });
    } catch (error) {
      const text2 = getUserFacingErrorMessage(error, "یک بار دیگر امتحان کن.");
      Toast.show({ type: "error", text1: "گالری باز نشد", text2 });
    }
  };

  return {
    camera,
    isGalleryOpen,
    /** Takes a photo. Returns false if that is not possible now, for example while another one is being taken. */
    shoot: (): boolean => {
      const view = camera.current;
      if (!view || isTaking.current || !takesPhotos()) return false;
      isTaking.current = true;
      haptic.impact();
      void queue.gather(takePhoto(view)).finally(() => {
        isTaking.current = false;
      });
      return true;
    },
    openGallery: () => {
      if (isPicking.current || !takesPhotos()) return;
      isPicking.current = true;
      haptic.impact();
      // The screen pauses the camera on this state, while `isPicking` guards against opening the
      // gallery twice.
      setGalleryOpen(true);
      void queue.gather(pickPhotos()).finally(() => {
        isPicking.current = false;
        setGalleryOpen(false);
      });
    },
  };
}
