import { isPrivateHost } from "@/domain/terminals/intent";
import { bankTerminalProfiles, findBankTerminalProfile } from "@/domain/terminals/profiles";
import type { BankTerminal } from "@/domain/terminals/records";
import { plainCode, ungroupedCode } from "@/domain/text/pasted";

type Option = { value: string };

/** The values as typed or chosen. If nothing is chosen, the value is an empty string. */
export type TerminalForm = {
  name: string;
  branchId: string;
  paymentMethodId: string;
  provider: string;
  protocolProfileId: string;
  host: string;
  port: string;
  takesMobilePayments: boolean;
  terminalId: string;
  merchantId: string;
  serialNumber: string;
  model: string;
  firmwareVersion: string;
  settlementReference: string;
  settlementNote: string;
};

const NEW_TERMINAL: TerminalForm = {
  name: "",
  branchId: "",
  paymentMethodId: "",
  provider: "",
  protocolProfileId: "",
  host: "",
  port: "",
  takesMobilePayments: true,
  terminalId: "",
  merchantId: "",
  serialNumber: "",
  model: "",
  firmwareVersion: "",
  settlementReference: "",
  settlementNote: "",
};

export function terminalFormOf(terminal: BankTerminal | undefined): TerminalForm {
  if (!terminal) return NEW_TERMINAL;
  const { currentRevision: revision } = terminal;
  return {
    name: terminal.name,
    branchId: String(terminal.branchId),
    paymentMethodId: String(terminal.paymentMethodId),
    provider: revision.provider,
    protocolProfileId: revision.protocolProfileId,
    host: revision.host,
    port: String(revision.port),
    takesMobilePayments: terminal.allowedChannels.includes("mobile"),
    terminalId: revision.terminalId ?? "",
    merchantId: revision.merchantId ?? "",
    serialNumber: revision.serialNumber ?? "",
    model: revision.model ?? "",
    firmwareVersion: revision.firmwareVersion ?? "",
    settlementReference: terminal.settlementReference ?? "",
    settlementNote: terminal.settlementNote ?? "",
  };
}

const defaultPortOf = (profileId: string) => String(findBankTerminalProfile(profileId)?.defaultPort ?? "");

/** Changes the provider and its protocol. Also sets the new default port, unless the form has a custom port. */
export function withProvider(form: TerminalForm, provider: string): TerminalForm {
  if (provider === form.provider) return form;
  const protocolProfileId = bankTerminalProfiles.find((profile) => profile.provider === provider)?.id ?? "";
  const isOwnPort = form.port !== "" && form.port !== defaultPortOf(form.protocolProfileId);
  const port = isOwnPort ? form.port : defaultPortOf(protocolProfileId);
  return { ...form, provider, protocolProfileId, port };
}

/** Selects the branch and the payment method if there is only one and none is selected yet. */
export function withOnlyChoices(form: TerminalForm, branches: readonly Option[], methods: readonly Option[]) {
  const pick = (value: string, options: readonly Option[]) =>
    value || (options.length === 1 ? options[0].value : "");
  const { branchId, paymentMethodId } = form;
  return {
    ...form,
    branchId: pick(branchId, branches),
    paymentMethodId: pick(paymentMethodId, methods),
  };
}

/** Removes leading zeros: terminals show their IP address as "192.168.001.020". */
const addressIn = (text: string) => plainCode(text).replace(/\b0+(?=\d)/g, "");

type TerminalFormProblems = Partial<Record<keyof TerminalForm, string>>;

/** Returns an error text for each invalid field. Hosts outside the shop's network are invalid: see `isPrivateHost`. */
export function terminalFormProblems(form: TerminalForm): TerminalFormProblems {
  const port = plainCode(form.port);
  const isPort = /^\d{1,5}$/.test(port) && Number(port) >= 1 && Number(port) <= 65535;
  const terminalId = ungroupedCode(form.terminalId);
  const idPattern = findBankTerminalProfile(form.protocolProfileId)?.evidencePolicy.terminalIdPattern;
  const problems: [keyof TerminalForm, boolean, string][] = [
    ["name", form.name.trim() !== "", "نام کارتخوان را وارد کنید."],
    ["branchId", form.branchId !== "", "شعبه کارتخوان را انتخاب کنید."],
    ["paymentMethodId", form.paymentMethodId !== "", "روش پرداخت کارتخوان را انتخاب کنید."],
    ["provider", form.provider !== "", "شرکت پرداخت کارتخوان را انتخاب کنید."],
    ["protocolProfileId", form.protocolProfileId !== "", "پروتکل اتصال را انتخاب کنید."],
    [
      "host",
      isPrivateHost(addressIn(form.host)),
      "آدرس کارتخوان در شبکه فروشگاه را وارد کنید؛ مانند ۱۹۲.۱۶۸.۱.۲۰",
    ],
    ["port", isPort, "پورت عددی از ۱ تا ۶۵۵۳۵ است."],
    [
      "terminalId",
      terminalId === "" || new RegExp(idPattern ?? "").test(terminalId),
      "شماره پایانه را همان‌گونه که روی رسید کارتخوان آمده است بنویسید.",
    ],
  ];
  return Object.fromEntries(problems.filter(([, isFine]) => !isFine).map(([field, , text]) => [field, text]));
}

/** Returns the request body that registers a new terminal, or updates the given one. */
export function terminalWriteBody(form: TerminalForm, terminal: BankTerminal | undefined) {
  const orNull = (text: string) => text || null;
  const ifFilled = (text: string) => text || undefined;
  const bankId = terminal ? orNull : ifFilled;
  const otherChannels = terminal?.allowedChannels.filter((channel) => channel !== "mobile") ?? [];
  return {
    name: form.name.trim(),
    settlementReference: orNull(form.settlementReference.trim()),
    settlementNote: orNull(form.settlementNote.trim()),
    branchId: Number(form.branchId),
    paymentMethodId: Number(form.paymentMethodId),
    provider: form.provider,
    protocolProfileId: form.protocolProfileId,
    host: addressIn(form.host),
    port: Number(plainCode(form.port)),
    allowedChannels: form.takesMobilePayments ? ["mobile", ...otherChannels] : otherChannels,
    allowedPosIds: terminal?.allowedPosIds ?? [],
    terminalId: bankId(ungroupedCode(form.terminalId)),
    merchantId: bankId(ungroupedCode(form.merchantId)),
    serialNumber: ifFilled(form.serialNumber.trim()),
    model: ifFilled(form.model.trim()),
    firmwareVersion: ifFilled(form.firmwareVersion.trim()),
    ...(terminal && { expectedVersion: terminal.version }),
  };
}
