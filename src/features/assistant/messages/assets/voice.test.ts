/*
 * Checks, case by case, which asset of a message counts as its voice recording, and which progress
 * and time label a playback status gives.
 */
import type { AssetPreview } from "@/domain/assistant/asset";
import { voicePosition } from "@/media/sound/playback-state";
import { findVoiceAsset } from "./find-voice-asset";

/**
 * The name doubles as the id; the cast covers the fields left out.
 */
const asset = (type: string, name: string) => ({ id: name, type, name }) as AssetPreview;

test.each([
  [[asset("photo", "x.m4a"), asset("file", "memo.OGG")], false, "memo.OGG"],
  [[asset("file", "rec.webm")], false, undefined],
  [[asset("file", "rec.webm")], true, "rec.webm"],
  [[asset("file", "a.mp3"), asset("audio", "b")], false, "b"],
  [undefined, true, undefined],
])("among %j (%s) the voice is %s", (assets, acceptsFilms, name) => {
  expect(findVoiceAsset(assets, acceptsFilms)?.name).toBe(name);
});

test.each([
  [{ playing: false, currentTime: 0, duration: 0 }, 61_400, 0, "1:01"],
  [{ playing: true, currentTime: 3.4, duration: 0 }, 61_400, 3.4 / 61.4, "0:03"],
  [{ playing: false, currentTime: 12, duration: 24 }, null, 0.5, "0:12"],
  [{ playing: false, currentTime: 0.02, duration: 24 }, null, 0, "0:24"],
  [{ playing: true, currentTime: 30, duration: 24 }, null, 1, "0:24"],
  [{ playing: false, currentTime: 0, duration: 0 }, null, 0, ""],
])("%j with %s ms", (status, knownMs, progress, time) => {
  expect(voicePosition(status, knownMs)).toMatchObject({ progress, time });
});
