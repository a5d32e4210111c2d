import { type AudioSessionMode, audioSession, createAudioSession } from "./audio-session";

/** Creates an audio session on a fake phone. Its mode changes take a while, and fail for the modes in `failing`. */
function phone() {
  const modes: AudioSessionMode[] = [];
  const failing = new Set<AudioSessionMode>();
  const session = createAudioSession(async (mode) => {
    await new Promise((done) => setTimeout(done, 1));
    if (failing.has(mode)) throw new Error(`no ${mode}`);
    modes.push(mode);
  });
  return { modes, failing, session };
}

test("the highest held mode is set, and released modes give way to what is still held", async () => {
  const { modes, session } = phone();
  const stopPlaying = await session.hold("playback");
  const stopRecording = await session.hold("recording");
  const stopSecondPlayer = await session.hold("playback");
  await stopRecording();
  await stopRecording();
  await stopPlaying();
  await stopSecondPlayer();
  expect(modes).toEqual(["playback", "recording", "playback", "idle"]);
});

test("holds that come and go during a change leave the phone in the mode that is held last", async () => {
  const { modes, session } = phone();
  const playing = session.hold("playback");
  const recording = session.hold("recording");
  const [stopPlaying] = await Promise.all([playing, recording]);
  await stopPlaying();
  expect(modes.at(-1)).toBe("recording");
});

test("a refused mode holds nothing, and the next change sets the mode again", async () => {
  const { modes, failing, session } = phone();
  await session.init();
  failing.add("recording");
  await expect(session.hold("recording")).rejects.toThrow("no recording");
  expect(modes).toEqual(["idle", "idle"]);
  expect(await session.prepareCue()).toBe(true);
});

test("a cue sounds only while nobody plays or records", async () => {
  const { failing, session } = phone();
  const cue = session.prepareCue();
  const stop = await session.hold("playback");
  expect(await cue).toBe(false);
  expect(await session.prepareCue()).toBe(false);
  await stop();
  expect(await session.prepareCue()).toBe(true);

  const broken = phone();
  broken.failing.add("idle");
  await expect(broken.session.prepareCue()).rejects.toThrow("no idle");
  expect(failing.size).toBe(0);
});

test("the phone does not lock itself while it records", async () => {
  const release = jest.fn();
  const request = jest.fn(async () => ({ release }));
  Object.assign(navigator, { wakeLock: { request } });
  const stopPlaying = await audioSession.hold("playback");
  expect(request).not.toHaveBeenCalled();
  const stopRecording = await audioSession.hold("recording");
  expect(request).toHaveBeenCalledTimes(1);
  expect(release).not.toHaveBeenCalled();
  await stopRecording();
  expect(release).toHaveBeenCalledTimes(1);
  await stopPlaying();
});
