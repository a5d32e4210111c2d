import { redirectSystemPath } from "./outside-links";

test.each([
  ["parmel://onboarding/handoff?code=a1&then=home", "/onboarding/handoff?code=a1&then=home"],
  ["/onboarding/handoff?code=a1", "/onboarding/handoff?code=a1"],
  ["parmel://chat/7?initialMessage=x", null],
  ["https://evil.example/onboarding/handoff?code=a1", null],
  ["parmel://onboarding/handoff/../../chat/7", null],
])("%s leads to %s", (path, expected) => {
  expect(redirectSystemPath({ path, initial: false })).toBe(expected);
  expect(redirectSystemPath({ path, initial: true })).toBe(expected ?? "/");
});
