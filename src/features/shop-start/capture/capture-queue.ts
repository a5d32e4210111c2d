import { createStore } from "zustand/vanilla";
import { getUserFacingErrorMessage } from "@/core/errors";
import { codeOf, isRefused } from "@/core/http/reply";
import { SHOP_START_LIMITS } from "@/domain/storefront/shop-start-limits";
import { compressImage } from "@/media/pictures/compress-image";
import { uploadPicture } from "@/media/uploads/upload-picture";
import type { ShopStartIntake } from "../records";
import { shopStartApi } from "../shop-start-api";
import { countShots, type Shot, type ShotCounts } from "./shot";

const AT_ONCE = 2;
const INTAKE_GONE = new Set(["SHOP_START_INTAKE_CLOSED", "SHOP_START_INTAKE_NOT_FOUND"]);

export type QueueState = {
  /** Oldest first. */
  shots: Shot[];
  intake: ShopStartIntake | null;
  /** How many photos the intake already had when this queue requested it. */
  heldBefore: number;
  intakeProblem: { message: string; refused: boolean } | null;
};

type Photo = { uri: string; width?: number; height?: number; mimeType?: string };

/** Returns how many more photos fit into the intake. */
export function remainingPhotos({ shots, intake, heldBefore }: QueueState): number {
  const own = shots.filter(({ sentTo }) => sentTo === null || sentTo === intake?.id).length;
  return Math.max(0, SHOP_START_LIMITS.photosPerIntake - heldBefore - own);
}

let lastNumber = 0;

/** Uploads photos of shelves and adds them to an intake: a set of photos from which the server creates products. */
export class CaptureQueue {
  readonly state = createStore<QueueState>(() => ({
    shots: [],
    intake: null,
    heldBefore: 0,
    intakeProblem: null,
  }));

  /** The request for the intake, shared by all photos. Reset to null if it fails or the intake is gone. */
  #intakeId: Promise<string> | null = null;
  #currentIntakeId: string | null = null;
  readonly #processing = new Set<string>();
  readonly #uploads = new Map<string, AbortController>();
  readonly #arriving = new Set<Promise<unknown>>();
  #settledCallers: ((counts: ShotCounts) => void)[] = [];
  #isClosed = false;

  open() {
    this.#isClosed = false;
    this.retryIntake();
  }

  /** Aborts the uploads. The queue is not stored, so photos that have not been sent are lost. */
  close() {
    this.#isClosed = true;
    for (const upload of this.#uploads.values()) upload.abort();
  }

  getIntakeId = () => this.#currentIntakeId;

  retryIntake = () => {
    this.#getIntake().catch(() => {});
  };

  /** Returns false if the intake is full. */
  async add(photo: Photo, { compressed = false } = {}): Promise<boolean> {
    if (remainingPhotos(this.state.getState()) === 0) return false;
    lastNumber += 1;
    const key = `${Date.now()}-${lastNumber}`;
    const shot: Shot = {
      key,
      uri: photo.uri,
      mimeType: photo.mimeType ?? "image/jpeg",
      status: compressed ? "waiting" : "preparing",
      progress: 0,
      assetId: null,
      sentTo: null,
      error: null,
      refused: false,
    };
    this.#setShots([...this.#shots, shot]);
    if (compressed) return true;
    const { uri, mimeType } = await compressImage(photo);
    this.#change(key, { uri, mimeType, status: "waiting" });
    return true;
  }

  retry = (key: string) => this.#change(key, { status: "waiting", error: null, refused: false });

  /** Removes a failed photo, for example one that the server rejected. Does nothing for any other photo. */
  remove = (key: string) =>
    this.#setShots(this.#shots.filter((shot) => shot.key !== key || shot.status !== "failed"));

  whenSettled(): Promise<ShotCounts> {
    const counts = countShots(this.#shots);
    if (counts.inFlight === 0) return Promise.resolve(counts);
    return new Promise((resolve) => this.#settledCallers.push(resolve));
  }

  /** Makes `whenComplete` wait for photos that are still being taken or picked, and so are not in `shots` yet. */
  gather<T>(arrival: Promise<T>): Promise<T> {
    const done = () => this.#arriving.delete(arrival);
    this.#arriving.add(arrival);
    arrival.then(done, done);
    return arrival;
  }

  /** Resolves once all photos are sent or have failed, including those that are still being taken or picked. */
  async whenComplete(): Promise<ShotCounts> {
    while (this.#arriving.size > 0) await Promise.allSettled(this.#arriving);
    const counts = await this.whenSettled();
    return this.#arriving.size > 0 ? this.whenComplete() : counts;
  }

  get #shots() {
    return this.state.getState().shots;
  }

  #set(change: Partial<QueueState>) {
    if (!this.#isClosed) this.state.setState(change);
  }

  #setShots(shots: Shot[]) {
    if (this.#isClosed) return;
    this.state.setState({ shots });
    this.#goOn();
  }

  #change(key: string, change: Partial<Shot>) {
    this.#setShots(this.#shots.map((shot) => (shot.key === key ? { ...shot, ...change } : shot)));
  }

  #goOn() {
    const counts = countShots(this.#shots);
    if (counts.inFlight === 0) {
      const callers = this.#settledCallers;
      this.#settledCallers = [];
      for (const resolve of callers) resolve(counts);
      return;
    }
    for (const shot of this.#shots) {
      if (this.#processing.size >= AT_ONCE) return;
      if (shot.status !== "waiting" || this.#processing.has(shot.key)) continue;
      this.#processing.add(shot.key);
      void this.#process(shot).finally(() => {
        this.#processing.delete(shot.key);
        if (!this.#isClosed) this.#goOn();
      });
    }
  }

  async #process({ key, ...shot }: Shot) {
    const upload = new AbortController();
    this.#uploads.set(key, upload);
    try {
      const assetId = shot.assetId ?? (await this.#upload({ key, ...shot }, upload.signal));
      this.#change(key, { status: "sending", assetId, progress: 1, error: null });
      const intake = await this.#send(assetId);
      // Ignore a reply about an old intake: another photo may have found it closed meanwhile and requested a new one.
      if (intake.id === this.#currentIntakeId) this.#set({ intake });
      this.#change(key, { status: "sent", sentTo: intake.id });
    } catch (error) {
      if (upload.signal.aborted) return;
      const message = getUserFacingErrorMessage(error, "عکس نرسید.");
      this.#change(key, { status: "failed", error: message, refused: isRefused(error) });
    } finally {
      this.#uploads.delete(key);
    }
  }

  #upload({ key, uri, mimeType }: Shot, signal: AbortSignal): Promise<string> {
    let shown = 0;
    this.#change(key, { status: "uploading", progress: 0, error: null });
    const fileName = `shelf-${key}.${mimeType === "image/png" ? "png" : "jpg"}`;
    const onProgress = (sent: number) => {
      const progress = Math.trunc(sent * 10) / 10;
      if (progress !== shown) this.#change(key, { progress });
      shown = progress;
    };
    return uploadPicture({ uri, mimeType, fileName }, "other", { signal, onProgress });
  }

  async #send(assetId: string): Promise<ShopStartIntake> {
    const intakeId = await this.#getIntake();
    try {
      return await shopStartApi.addPhotos(intakeId, [assetId]);
    } catch (error) {
      if (!INTAKE_GONE.has(codeOf(error) ?? "")) throw error;
      // Several photos may find the same intake closed, but only the first of them may request a new one.
      if (this.#currentIntakeId === intakeId) {
        this.#currentIntakeId = null;
        this.#intakeId = null;
      }
      return shopStartApi.addPhotos(await this.#getIntake(), [assetId]);
    }
  }

  #getIntake(): Promise<string> {
    this.#intakeId ??= this.#requestIntake();
    return this.#intakeId;
  }

  async #requestIntake(): Promise<string> {
    try {
      const intake = await shopStartApi.createIntake({ kind: "photos", source: "app" });
      this.#currentIntakeId = intake.id;
      this.#set({ intake, heldBefore: intake.items.length, intakeProblem: null });
      return intake.id;
    } catch (error) {
      this.#intakeId = null;
      const message = getUserFacingErrorMessage(error, "آماده‌سازی عکس‌ها انجام نشد.");
      this.#set({ intakeProblem: { message, refused: isRefused(error) } });
      throw error;
    }
  }
}
