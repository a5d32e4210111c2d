import { NativeModules } from "react-native";
import type { TerminalPhone } from "./phone";
import { openExpoDatabase, setExpoDatabaseAside } from "./sqlite-expo";

const AWAKE_TAG = "card-payment";

/** Loads the native modules on first use, not at start-up. Returns null if the build lacks one, such as the sockets. */
export function thisPhone(): TerminalPhone | null {
  try {
    if (!NativeModules.TcpSockets) return null;
    // Contrary to its types, this module has no `default` export.
    const { createConnection } =
      require("react-native-tcp-socket") as typeof import("react-native-tcp-socket").default;
    const { getRandomBytes } = require("expo-crypto") as typeof import("expo-crypto");
    const { activateKeepAwakeAsync, deactivateKeepAwake } =
      require("expo-keep-awake") as typeof import("expo-keep-awake");
    return {
      sockets: { createConnection: (options) => createConnection(options, () => {}) },
      randomBytes: getRandomBytes,
      openDatabase: openExpoDatabase,
      setAside: setExpoDatabaseAside,
      secureStore: require("expo-secure-store") as typeof import("expo-secure-store"),
      stayAwake: () => {
        const isAwake = activateKeepAwakeAsync(AWAKE_TAG).catch(() => {});
        return () => void isAwake.then(() => deactivateKeepAwake(AWAKE_TAG)).catch(() => {});
      },
    };
  } catch {
    return null;
  }
}
