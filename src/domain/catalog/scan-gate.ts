type Point = { x: number; y: number };
export type AimRect = Point & { width: number; height: number };

/** Whether the code positions that the camera reports are known to match the preview. Gates may share this object. */
export type AimTrust = { trusted: boolean };

export const SCAN_GATE_DEFAULTS = {
  /** A code that has not been read for longer than this counts as no longer in view. */
  absenceReleaseMs: 900,
  /** A code is confirmed by several reads within this time. */
  confirmWindowMs: 900,
  /** If two new codes are read within this time of each other, `loseTo` decides which one may be accepted. */
  conflictWindowMs: 300,
  /** If an accepted code stays in view for this long, the "hold" hint is returned. */
  holdHintMs: 2000,
};

export type ScanGateOptions = { [Name in keyof typeof SCAN_GATE_DEFAULTS]?: number | null } & {
  getAimRect?: (() => AimRect | null | undefined) | null;
  aimTrust?: AimTrust | null;
};

/** A code that the camera has read. `at` is the time in milliseconds, from the same clock as every `now` below. */
export type GateRead = { code: string; verified: boolean; at: number; center?: Point | null };

export type GateHint = { kind: "hold"; code: string } | { kind: "multiple" };
export type GateResult = { accepted: string | null; hint: GateHint | null };

/** In which sale a scanned code was counted; null if in none, for example because the code is unknown. */
export type CountedIn = "this sale" | "an earlier sale" | null;

export type ScanGate = ReturnType<typeof createScanGate>;

type Entry = {
  lastSeen: number;
  reads: number[];
  verified: boolean;
  acceptedAt: number | null;
  center: Point | null;
  outside: boolean;
};

const READS_IF_VERIFIED = 2;
const READS_IF_UNVERIFIED = 3;
const AIM_MARGIN = 0.15;
/** How long the camera may take to read again after a pause. */
const CAMERA_START_MS = 2000;
/** The same for codes of an earlier sale: shorter, because the next customer may buy the same product. */
const NEXT_SALE_START_MS = 1000;
const NOTHING: GateResult = { accepted: null, hint: null };

/**
 * Turns the camera's continuous reads into single scans: one for each time that an item is held in front of the camera.
 * The gate never reads the clock: the caller passes in all times.
 */
export function createScanGate(options: ScanGateOptions = {}) {
  const limit = (name: keyof typeof SCAN_GATE_DEFAULTS) => options[name] ?? SCAN_GATE_DEFAULTS[name];
  const entries = new Map<string, Entry>();
  let pausedAt: number | null = null;

  function releaseAbsent(now: number) {
    for (const [code, entry] of entries) {
      if (now - entry.lastSeen > limit("absenceReleaseMs")) entries.delete(code);
    }
  }

  function see(read: GateRead): Entry {
    const entry = entries.get(read.code) ?? {
      lastSeen: read.at,
      reads: [],
      verified: false,
      acceptedAt: null,
      center: null,
      outside: false,
    };
    entries.set(read.code, entry);
    entry.lastSeen = read.at;
    entry.center = read.center ?? null;
    entry.verified ||= read.verified;
    return entry;
  }

  function sight(read: GateRead): GateResult {
    const now = read.at;
    releaseAbsent(now);
    const entry = see(read);
    if (entry.acceptedAt !== null) {
      const isHeldLong = now - entry.acceptedAt >= limit("holdHintMs");
      return { accepted: null, hint: isHeldLong ? { kind: "hold", code: read.code } : null };
    }
    entry.reads = entry.reads.filter((time) => now - time <= limit("confirmWindowMs"));
    entry.reads.push(now);

    const rect = options.getAimRect?.() ?? null;
    const aim = aimTest(entry.center, rect);
    if (aim === "inside" && options.aimTrust) options.aimTrust.trusted = true;
    const isPositionTrusted = options.aimTrust?.trusted ?? aim !== "undecided";
    const isAside = (other: Entry) => other.outside && isPositionTrusted;

    entry.outside = aim === "outside";
    if (isAside(entry)) return NOTHING;
    if (entry.reads.length < (entry.verified ? READS_IF_VERIFIED : READS_IF_UNVERIFIED)) return NOTHING;

    const rivals = [...entries.values()].filter(
      (other) =>
        other !== entry &&
        other.acceptedAt === null &&
        now - other.lastSeen <= limit("conflictWindowMs") &&
        !isAside(other),
    );
    const lost = rivals.length > 0 ? loseTo(rivals, entry, rect) : null;
    if (lost) return lost;
    entry.acceptedAt = now;
    return { accepted: read.code, hint: null };
  }

  return {
    sight,

    /** Whether the code was accepted and is still in view. */
    isHeld(code: string, now: number): boolean {
      releaseAbsent(now);
      return (entries.get(code)?.acceptedAt ?? null) !== null;
    },

    /**
     * The time between `pause` and `resume` does not count as time without reads, nor as time in view for the "hold"
     * hint.
     */
    pause(now: number): void {
      pausedAt ??= now;
    },

    /**
     * A counted code that is still in view is not accepted again, even if the camera starts slowly or the next sale has
     * begun. All other codes are treated as new.
     */
    resume(now: number, countedIn: (code: string) => CountedIn = () => "this sale"): void {
      if (pausedAt === null) return;
      releaseAbsent(pausedAt);
      for (const [code, entry] of entries) {
        const sale = countedIn(code);
        if (entry.acceptedAt === null || sale === null) {
          entries.delete(code);
          continue;
        }
        // For a product of the last customer, the hint comes at once: the next one may have brought the same.
        if (sale === "this sale") entry.acceptedAt += now - pausedAt;
        entry.lastSeen = now + (sale === "this sale" ? CAMERA_START_MS : NEXT_SALE_START_MS);
      }
      pausedAt = null;
    },

    /**
     * To be called when the phone reports that the camera has started: only from now on can a code be absent. Android
     * also reports a start just after a pause has begun, which is ignored.
     */
    start(now: number): void {
      if (pausedAt !== null) return;
      for (const entry of entries.values()) entry.lastSeen = Math.max(entry.lastSeen, now);
    },

    reset(): void {
      entries.clear();
      pausedAt = null;
    },
  };
}

function aimTest(center: Point | null, rect: AimRect | null): "inside" | "outside" | "undecided" {
  if (!center || !rect || rect.width <= 0 || rect.height <= 0) return "undecided";
  const { x, y, width, height } = rect;
  const isWithin = (value: number, start: number, size: number) =>
    value >= start - AIM_MARGIN * size && value <= start + size + AIM_MARGIN * size;
  return isWithin(center.x, x, width) && isWithin(center.y, y, height) ? "inside" : "outside";
}

/**
 * Decides whether `entry` may be accepted although other codes are in view. Returns null if it may, because no rival is
 * closer to the centre of the aim. Returns `NOTHING` if a rival is closer: that code is accepted after enough reads of
 * its own. Returns the "multiple" hint if positions are missing, as it is then unclear which code is meant.
 */
function loseTo(rivals: Entry[], entry: Entry, rect: AimRect | null): GateResult | null {
  const own = distanceToAim(entry.center, rect);
  const others = rivals.map((rival) => distanceToAim(rival.center, rect));
  if (own === null || others.includes(null)) return { accepted: null, hint: { kind: "multiple" } };
  return others.some((other) => other !== null && other < own) ? NOTHING : null;
}

function distanceToAim(center: Point | null, rect: AimRect | null): number | null {
  if (!center || !rect) return null;
  return (center.x - rect.x - rect.width / 2) ** 2 + (center.y - rect.y - rect.height / 2) ** 2;
}
