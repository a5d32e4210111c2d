/*
 * Takes the push registration hook through a declined dialog, a later grant and a token request
 * that fails once. The mocked native modules read their answers from `mockPhone`, which the test
 * changes between simulated returns to the foreground.
 */
import Constants from "expo-constants";
import { createElement } from "react";
import { AppState } from "react-native";
import { act, create } from "react-test-renderer";
import { startService } from "../../../test/service";
import { usePushRegistration } from "./push";

/** Android 13 returns this before the user was ever asked, and also after the user has declined once. */
const ASKABLE = { status: "denied", canAskAgain: true };
/**
 * Jest lets a mock factory use an outer variable only if its name starts with `mock`.
 */
const mockPhone = { answer: ASKABLE, ask: jest.fn(), getToken: jest.fn() };

// The hook does nothing on the sign-in and onboarding paths, so the path must lie beyond them.
jest.mock("expo-router", () => ({ usePathname: () => "/dashboard" }));
jest.mock("expo-device", () => ({ isDevice: true }));
jest.mock("expo-notifications", () => ({
  AndroidImportance: {},
  AndroidNotificationVisibility: {},
  setNotificationChannelAsync: async () => {},
  getPermissionsAsync: async () => mockPhone.answer,
  requestPermissionsAsync: () => mockPhone.ask(),
  getExpoPushTokenAsync: () => mockPhone.getToken(),
}));

it("a new phone is asked once, and registered as soon as that is allowed and a token comes", async () => {
  // Registration stops early without a project id.
  Object.assign(Constants.expoConfig ?? {}, { extra: { eas: { projectId: "parmel" } } });
  const appStates = jest.spyOn(AppState, "addEventListener");
  const comeBack = async () => {
    for (const [, listener] of appStates.mock.calls) listener("active");
    await act(() => new Promise((done) => setTimeout(done, 50)));
  };
  jest.spyOn(console, "warn").mockImplementation(() => {});
  const service = startService();
  await service.signIn("owner");

  mockPhone.ask.mockResolvedValue(ASKABLE);
  await act(async () => void create(createElement(() => usePushRegistration() ?? null)));
  await comeBack();
  await comeBack();
  // After the first dialog a stored mark makes the same answer count as denied, so no second
  // dialog follows.
  expect(mockPhone.ask).toHaveBeenCalledTimes(1);

  mockPhone.answer = { status: "granted", canAskAgain: true };
  mockPhone.getToken.mockRejectedValueOnce(new Error("403")).mockResolvedValue({ data: "token" });
  // The first turn fails with the 403, the second registers, and the third finds the phone
  // registered: two token requests, one POST.
  for (let turn = 0; turn < 3; turn++) await comeBack();
  expect(mockPhone.getToken).toHaveBeenCalledTimes(2);
  expect(service.calls()).toEqual(["POST /v0/notifications/devices"]);
});
