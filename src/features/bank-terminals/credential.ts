import { requireBankTerminalNativeModule } from "./native-module";
import { terminalRun } from "./terminal-run";

/** Identifies this phone to the service as one that may control card terminals. Never log or show the secret. */
export type BankTerminalCredential = {
  installationId: string;
  enrollmentSecret: string;
  executorId?: string;
};

const KEYCHAIN_SERVICE = "app.parmel.bank-terminal-executor.v1";
const idPattern = /^[A-Za-z0-9_-]{1,100}$/;
const isMatch = (pattern: RegExp, value: unknown): value is string =>
  typeof value === "string" && pattern.test(value);

function assertBusinessId(businessId: string) {
  if (!isMatch(idPattern, businessId)) throw new Error("BANK_TERMINAL_INVALID_BUSINESS");
}

function checked(value: unknown): BankTerminalCredential {
  const { installationId, enrollmentSecret, executorId } = Object(value) as Record<string, unknown>;
  const isValid =
    isMatch(/^[A-Za-z0-9-]{16,100}$/, installationId) &&
    isMatch(/^[0-9a-f]{64}$/, enrollmentSecret) &&
    (!("executorId" in Object(value)) || isMatch(idPattern, executorId));
  if (!isValid) throw new Error("BANK_TERMINAL_CREDENTIAL_CORRUPT");
  return {
    installationId,
    enrollmentSecret,
    ...(executorId !== undefined && { executorId: executorId as string }),
  };
}

async function openKeychain(businessId: string) {
  requireBankTerminalNativeModule();
  const store = terminalRun().phone?.secureStore;
  if (!store || !(await store.isAvailableAsync())) {
    throw new Error("BANK_TERMINAL_SECURE_STORAGE_UNAVAILABLE");
  }
  assertBusinessId(businessId);
  const key = `bank-terminal.${businessId}`;
  const options = {
    keychainService: KEYCHAIN_SERVICE,
    keychainAccessible: store.WHEN_UNLOCKED_THIS_DEVICE_ONLY,
  };
  return {
    read: () => store.getItemAsync(key, options),
    write: (text: string) => store.setItemAsync(key, text, options),
  };
}

export async function readBankTerminalCredential(businessId: string) {
  const keychain = await openKeychain(businessId);
  const text = await keychain.read();
  return text === null ? null : checked(JSON.parse(text));
}

async function writeCredential(businessId: string, value: unknown) {
  const credential = checked(value);
  const text = JSON.stringify(credential);
  const keychain = await openKeychain(businessId);
  await keychain.write(text);
  if ((await keychain.read()) !== text) throw new Error("BANK_TERMINAL_CREDENTIAL_WRITE_FAILED");
  return credential;
}

export async function getOrCreateBankTerminalCredential(businessId: string) {
  assertBusinessId(businessId);
  return terminalRun().credentials(businessId, async () => {
    const stored = await readBankTerminalCredential(businessId);
    if (stored) return stored;
    const material = await requireBankTerminalNativeModule().createCredentialMaterial();
    return writeCredential(businessId, material);
  });
}

export async function bindBankTerminalExecutor(businessId: string, executorId: string) {
  assertBusinessId(businessId);
  return terminalRun().credentials(businessId, async () => {
    const stored = await readBankTerminalCredential(businessId);
    if (!stored || (stored.executorId !== undefined && stored.executorId !== executorId)) {
      throw new Error("BANK_TERMINAL_EXECUTOR_IDENTITY_CONFLICT");
    }
    return writeCredential(businessId, { ...stored, executorId });
  });
}
