/**
 * Decides which step of the store setup comes next and whether the setup is finished. Requirements
 * arrive with a status, and the fixed step order here ranks them. A requirement counts as resolved
 * when it is complete or when it is optional and its topic was postponed; the first unresolved one
 * is next. Finishing the guide is a separate check that looks only at required steps and the
 * owner's preferences.
 */
export const STORE_SETUP_METHODS = ["panel", "online", "pos"] as const;
export const STORE_SETUP_LEARNING_TOPICS = [
  "orders",
  "customers",
  "reports",
  "categories",
  "catalog",
  "stockThresholds",
  "notifications",
  "channels",
  "domain",
  "delivery",
] as const;
export const STORE_SETUP_PHASES = ["store", "website"] as const;
/**
 * The position in this list decides which step is offered first, so moving an entry changes the
 * guide.
 */
export const STORE_SETUP_STEP_ORDER = [
  "product",
  "categories",
  "catalog",
  "stockThresholds",
  "payment",
  "delivery",
  "notifications",
  "websiteProfile",
  "domain",
  "theme",
  "homepage",
] as const;

export type StoreSetupMethod = (typeof STORE_SETUP_METHODS)[number];
export type StoreSetupLearningTopic = (typeof STORE_SETUP_LEARNING_TOPICS)[number];
export type StoreSetupPhase = (typeof STORE_SETUP_PHASES)[number];
export type StoreSetupStepKind = (typeof STORE_SETUP_STEP_ORDER)[number];

export type StoreSetupRequirement = {
  kind: string;
  status: string;
  completedAt?: string | null;
  optional?: boolean;
  learningTopic?: StoreSetupLearningTopic | null;
};
/** The status of each topic; "deferred" means that the owner has postponed it. */
export type StoreSetupLearning = Partial<Record<StoreSetupLearningTopic, string>>;
export type StoreSetupGuide = {
  requirements: readonly StoreSetupRequirement[];
  preferences: { chosen: boolean; methods: readonly StoreSetupMethod[] };
};

const WEBSITE_STEPS = ["websiteProfile", "domain", "theme", "homepage"];
const EDUCATIONAL_STEPS = ["categories", "catalog", "stockThresholds", "notifications"];

/**
 * A kind that is not a website step, even an unknown one, falls under "store".
 */
export function getStoreSetupPhase(kind: string): StoreSetupPhase {
  return WEBSITE_STEPS.includes(kind) ? "website" : "store";
}

export function isStoreSetupEducationalStep(kind: string): boolean {
  return EDUCATIONAL_STEPS.includes(kind);
}

/**
 * A completion time is enough on its own, so a step stays complete even if its status is no longer
 * "ready".
 */
export function isStoreSetupRequirementComplete(requirement: StoreSetupRequirement): boolean {
  return requirement.status === "ready" || Boolean(requirement.completedAt);
}

/**
 * The learning state has no effect on the result; postponing a topic does not complete its step.
 */
export function isStoreSetupStepComplete(
  requirement: StoreSetupRequirement,
  _learning: StoreSetupLearning,
): boolean {
  return isStoreSetupRequirementComplete(requirement);
}

/**
 * Postponing works only for optional steps with a topic. A required step stays unresolved even if
 * its topic is "deferred".
 */
export function isStoreSetupStepResolved(
  requirement: StoreSetupRequirement,
  learning: StoreSetupLearning,
): boolean {
  const { optional, learningTopic } = requirement;
  return (
    isStoreSetupRequirementComplete(requirement) ||
    Boolean(optional && learningTopic && learning[learningTopic] === "deferred")
  );
}

export function getNextUnresolvedStoreSetupRequirement(
  requirements: readonly StoreSetupRequirement[],
  learning: StoreSetupLearning,
): StoreSetupRequirement | null {
  // A kind missing from the order gets -1 and so sorts ahead of the known steps.
  const position = ({ kind }: StoreSetupRequirement) =>
    (STORE_SETUP_STEP_ORDER as readonly string[]).indexOf(kind);
  // Sorting works in place, so a copy protects the caller's list.
  const inOrder = [...requirements].sort((a, b) => position(a) - position(b));
  return inOrder.find((requirement) => !isStoreSetupStepResolved(requirement, learning)) ?? null;
}

export function getNextStoreSetupStep({
  requirements,
  learning,
}: {
  requirements: readonly StoreSetupRequirement[];
  learning: StoreSetupLearning;
}): StoreSetupRequirement | null {
  return getNextUnresolvedStoreSetupRequirement(requirements, learning);
}

/**
 * The length check matters because every() is true for an empty list, which would make a guide
 * without required steps look finished.
 */
export function isStoreSetupGuideComplete({ requirements, preferences }: StoreSetupGuide): boolean {
  const required = requirements.filter(({ optional }) => !optional);
  return preferences.chosen && required.length > 0 && required.every(isStoreSetupRequirementComplete);
}

/**
 * The owner has answered the question about methods but picked none.
 */
export function isStoreSetupUndecided({ preferences }: StoreSetupGuide): boolean {
  return preferences.chosen && preferences.methods.length === 0;
}
