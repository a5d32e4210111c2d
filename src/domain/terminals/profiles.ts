import type { TerminalCapabilities } from "./adapter";

type EvidencePolicy = {
  responseCodePattern: string;
  approvedCodes: readonly string[];
  cancelledCodes: readonly string[];
  /** "OTHER_NUMERIC_CODES": every two-digit code that neither approves nor cancels. */
  declineCodes: readonly string[] | "OTHER_NUMERIC_CODES";
  terminalIdPattern: string;
  rrnPattern: string;
  traceNoPattern: string;
};

export type BankTerminalProfile = {
  id: string;
  provider: string;
  defaultPort: number | null;
  capabilities: TerminalCapabilities;
  reason: string;
  evidence: string;
  blockers: readonly string[];
  diagnostics: {
    sources: readonly string[];
    identitySources: readonly string[];
    terminalIdPattern: string;
    identityFields: readonly string[];
  };
  evidencePolicy: EvidencePolicy;
};

function deepFreeze<T>(value: T): Readonly<T> {
  if (typeof value === "object" && value !== null) {
    for (const part of Object.values(value)) deepFreeze(part);
    Object.freeze(value);
  }
  return value;
}

export const sadadPcPosProfile = deepFreeze<BankTerminalProfile>({
  id: "sadad-pcpos-1.6",
  provider: "sadad",
  defaultPort: 8888,
  capabilities: { purchase: true, inquiry: false, cancel: true, probe: true },
  reason: "پروتکل سداد در این نسخه پشتیبانی می‌شود",
  evidence:
    "Sadad PcPos Protocol rev1.6 (1401/03/01), vendor-attributed public copy; documented fixtures verified.",
  blockers: [
    "Confirmed inquiry finality and deduplication semantics",
    "Current application registration requirements",
  ],
  diagnostics: {
    sources: ["SADAD_DEVICE_INFO_V002", "SADAD_TEST_RESPONSE"],
    identitySources: ["SADAD_DEVICE_INFO_V002"],
    terminalIdPattern: "^[A-Za-z0-9]{1,32}$",
    identityFields: ["terminalId", "merchantId"],
  },
  evidencePolicy: {
    responseCodePattern: "^\\d{2}$",
    approvedCodes: ["00"],
    cancelledCodes: [],
    declineCodes: "OTHER_NUMERIC_CODES",
    terminalIdPattern: "^[A-Za-z0-9]{1,32}$",
    rrnPattern: "^\\d{1,12}$",
    traceNoPattern: "^\\d{1,6}$",
  },
});

export const novinPcPosProfile = deepFreeze<BankTerminalProfile>({
  id: "novin-pcpos-5",
  provider: "novin",
  defaultPort: null,
  capabilities: { purchase: true, inquiry: false, cancel: false, probe: true },
  reason: "پروتکل خرید TCP نوین در این نسخه پشتیبانی می‌شود",
  evidence:
    "Novin Technical Guide v5.0 plus pinned pna.pcpos.dll: length-prefixed LAN purchase and GT terminal identity. Purchases do not require prior GT identity.",
  blockers: ["Reference-correlated inquiry is unavailable; unknown purchases require reconciliation"],
  diagnostics: {
    sources: ["NOVIN_TEST_RESPONSE", "NOVIN_TERMINAL_NUMBER"],
    identitySources: ["NOVIN_TERMINAL_NUMBER"],
    terminalIdPattern: "^\\d{8}$",
    identityFields: ["terminalId"],
  },
  evidencePolicy: {
    responseCodePattern: "^\\d{2}$",
    approvedCodes: ["00"],
    cancelledCodes: ["99"],
    declineCodes: ["12", "51", "54", "55", "56", "58", "61", "65"],
    terminalIdPattern: "^\\d{8}$",
    rrnPattern: "^\\d{1,12}$",
    traceNoPattern: "^\\d{1,6}$",
  },
});

// The Persian and the Arabic name of Novin look alike, but each has its own letter "ye", written here as an escape.
export const bankTerminalProviders = deepFreeze([
  {
    id: "sadad",
    names: { fa: "سداد", en: "Sadad", ar: "سداد", es: "Sadad" },
    profiles: [sadadPcPosProfile],
  },
  {
    id: "novin",
    names: { fa: "نو\u06CCن", en: "Novin", ar: "نو\u064Aن", es: "Novin" },
    profiles: [novinPcPosProfile],
  },
]);

export const bankTerminalProfiles = Object.freeze(
  bankTerminalProviders.flatMap((provider) => provider.profiles),
);

export const terminalProfileCatalog = deepFreeze(
  bankTerminalProfiles.map(({ id, provider, defaultPort, capabilities, reason }) => ({
    id,
    provider,
    defaultPort,
    purchaseAvailable: capabilities.purchase,
    reason,
  })),
);

export function findBankTerminalProfile(id: string, provider?: string) {
  return bankTerminalProfiles.find(
    (profile) => profile.id === id && (provider === undefined || profile.provider === provider),
  );
}

export const isBankTerminalProvider = (id: string) =>
  bankTerminalProviders.some((provider) => provider.id === id);

export const PANEL_LANGUAGE_CODES = ["fa", "en", "es", "ar"] as const;
export type PanelLanguageCode = (typeof PANEL_LANGUAGE_CODES)[number];
export const PANEL_LANGUAGE_DEFAULT: PanelLanguageCode = "fa";

export const PANEL_DATE_MODE_CODES = ["AUTO", "JALALI", "GREGORIAN"] as const;
export type PanelDateMode = (typeof PANEL_DATE_MODE_CODES)[number];
export const PANEL_DATE_MODE_DEFAULT: PanelDateMode = "AUTO";

export const PANEL_LANGUAGE_META = {
  fa: {
    code: "fa",
    label: "Persian",
    nativeLabel: "فارسی",
    dir: "rtl",
    intlLocale: "fa-IR-u-ca-persian",
    datePickerVariant: "jalali",
  },
  en: {
    code: "en",
    label: "English",
    nativeLabel: "English",
    dir: "ltr",
    intlLocale: "en-US",
    datePickerVariant: "gregorian",
  },
  es: {
    code: "es",
    label: "Spanish",
    nativeLabel: "Español",
    dir: "ltr",
    intlLocale: "es-ES",
    datePickerVariant: "gregorian",
  },
  ar: {
    code: "ar",
    label: "Arabic",
    nativeLabel: "العربية",
    dir: "rtl",
    intlLocale: "ar-SA",
    datePickerVariant: "gregorian",
  },
} as const;

export const isPanelLanguageCode = (value: unknown): value is PanelLanguageCode =>
  PANEL_LANGUAGE_CODES.includes(value as PanelLanguageCode);

export const isPanelDateMode = (value: unknown): value is PanelDateMode =>
  PANEL_DATE_MODE_CODES.includes(value as PanelDateMode);

export function bankTerminalProviderName(providerId: string, language: string = PANEL_LANGUAGE_DEFAULT) {
  const provider = bankTerminalProviders.find(({ id }) => id === providerId);
  return provider?.names[isPanelLanguageCode(language) ? language : "fa"] ?? providerId;
}

export function resolvePanelDatePickerVariant(language: string, dateMode: PanelDateMode) {
  if (dateMode === "JALALI") return "jalali";
  if (dateMode === "GREGORIAN") return "gregorian";
  return isPanelLanguageCode(language) ? PANEL_LANGUAGE_META[language].datePickerVariant : undefined;
}

export function resolvePanelDateFormat(language: string, dateMode: PanelDateMode) {
  const datePickerVariant = resolvePanelDatePickerVariant(language, dateMode);
  const formats = (dateFormat: string, dateFormatKey: string) => ({
    datePickerVariant,
    dateFormat,
    dateTimeFormat: `${dateFormat} HH:mm`,
    dateFormatKey,
  });
  if (datePickerVariant === "jalali") return formats("YYYY/MM/DD", "jalali_numeric");
  if (language === "ar") return formats("DD/MM/YYYY", "arabic_regional");
  return formats("YYYY-MM-DD", "gregorian_iso");
}
