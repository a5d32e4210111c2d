/*
 * Lays out the camera screen and connects the hooks behind it through one shared queue. Photos
 * from the camera and the gallery go into the queue, and its state comes back as the title, the
 * thumbnails and what the buttons allow. Finishing waits for the queue, closes the intake and
 * passes its id to the exit hook. That hook also handles closing the screen, so both ways out go
 * through the same guard against losing photos.
 */
import { useState } from "react";
import { View } from "react-native";
import { SHOP_START_LIMITS } from "@/domain/storefront/shop-start-limits";
import { faNumber } from "@/domain/text/fa-number";
import { useCameraAccess } from "@/media/scan/camera-access";
import { ConfirmDialog } from "@/ui/confirm-dialog";
import {
  MobileScreenHeader,
  MobileScreenHeaderCloseAction,
  MobileScreenHeaderPrimaryAction,
} from "@/ui/header/screen-header";
import { Text } from "@/ui/text";
import { useIsWatched } from "@/ui/use-is-watched";
import { CameraNotice } from "./camera-notice";
import { CaptureBar } from "./capture-bar";
import { useFlash } from "./flash";
import { ShelfCamera } from "./shelf-camera";
import { useCaptureExit } from "./use-capture-exit";
import { useCaptureFinish } from "./use-capture-finish";
import { useCaptureQueue } from "./use-capture-queue";
import { useShelfPhotos } from "./use-shelf-photos";

/** The user takes one photo of each shelf, and the server creates products from the photos. */
export function CaptureCamera() {
  const { queue, remaining, intakeReady, ...photos } = useCaptureQueue();
  // Failed photos count too, since leaving loses them just the same: 2 in flight and 1 failed give
  // 3, which turns on the exit guard and appears in its question.
  const unsettled = photos.inFlight + photos.failed;
  const exit = useCaptureExit(unsettled);
  const finish = useCaptureFinish(queue, exit.showResult);
  // `takesPhotos` is a function that reads a ref at the moment of the tap, so it already refuses
  // photos while the intake is being closed, before any render.
  const shelf = useShelfPhotos(queue, finish.takesPhotos);
  const { access, ask, markUnavailable } = useCameraAccess();
  const [isReady, setReady] = useState(false);
  const { flash, layer } = useFlash();

  const isWatched = useIsWatched();
  // The camera pauses as soon as one of these fails. `isLeaving` turns true when an exit is
  // chosen, which is before the navigation itself.
  const isRunning = access === "granted" && isWatched && !shelf.isGalleryOpen && !exit.isLeaving;
  const isFull = remaining === 0;
  // Until the intake is known, `heldBefore` is 0 and `remaining` may be too high: an intake that
  // already has 10 of 12 photos would seem to have 12 places instead of 2.
  const canPick = !isFull && intakeReady;
  // Checks `canPick` itself because `CameraNotice` gets this callback without knowing whether
  // picking is allowed.
  const openGallery = () => canPick && shelf.openGallery();

  // An intake with photos from before can be finished without a new one, hence the `heldBefore`
  // check on the done button. `shoot` returns false when no photo is started, and then there is no
  // flash either.
  return (
    <View className="flex-1 bg-background">
      <MobileScreenHeader
        title={photos.shots.length > 0 ? `${faNumber(photos.shots.length)} عکس` : "عکس از قفسه‌ها"}
        leftAction={
          <MobileScreenHeaderPrimaryAction
            label="تمام"
            accessibilityLabel="تمام؛ ساختن کالاها از این عکس‌ها"
            disabled={finish.isFinishing || (photos.shots.length === 0 && photos.heldBefore === 0)}
            loading={finish.isFinishing}
            keepLabelWhileLoading
            onPress={finish.finish}
          />
        }
        rightAction={<MobileScreenHeaderCloseAction accessibilityLabel="بستن دوربین" onPress={exit.close} />}
      />
      <View className="flex-1 overflow-hidden bg-surface-secondary">
        {access === "granted" ? (
          <>
            <ShelfCamera
              ref={shelf.camera}
              isRunning={isRunning}
              onReady={() => setReady(true)}
              onFail={markUnavailable}
            />
            <CameraHint
              text={
                isFull
                  ? `به سقف ${faNumber(SHOP_START_LIMITS.photosPerIntake)} عکس رسیدی؛ «تمام» را بزن.`
                  : "کل قفسه را در یک قاب بگیر"
              }
            />
          </>
        ) : (
          <CameraNotice access={access} onAsk={ask} onPickFromGallery={openGallery} />
        )}
        {layer}
      </View>
      <CaptureBar
        queue={photos}
        isFull={isFull}
        canShoot={isRunning && isReady && canPick}
        canPick={canPick}
        onShoot={() => shelf.shoot() && flash()}
        onPick={openGallery}
        onPressShot={({ key, refused }) => (refused ? queue.remove(key) : queue.retry(key))}
        onRetryIntake={queue.retryIntake}
      />
      <ConfirmDialog
        {...finish.question}
        title={`${faNumber(photos.failed)} عکس نرسید`}
        description="اگر حالا تمام کنی، این عکس‌ها خوانده نمی‌شوند."
        confirmLabel="تمام کن"
        cancelLabel="برگرد"
      />
      <ConfirmDialog
        {...exit.question}
        title="از دوربین بیرون می‌روی؟"
        description={`${faNumber(unsettled)} عکس هنوز نرسیده و اگر بیرون بروی از دست می‌رود.`}
        confirmLabel="بیرون برو"
        cancelLabel="بمان"
        confirmTone="danger"
        dismissible={false}
      />
    </View>
  );
}

/**
 * Lies over the preview, so it must let touches through.
 */
const CameraHint = ({ text }: { text: string }) => (
  <View className="absolute inset-x-0 top-3 items-center" style={{ pointerEvents: "none" }}>
    <Text className="overflow-hidden rounded-full bg-background px-3.5 py-1.5 font-num text-[13px]">
      {text}
    </Text>
  </View>
);
