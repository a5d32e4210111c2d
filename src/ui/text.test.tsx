/*
 * Checks where `Text` puts right-to-left marks on Android: at the start and after a line break,
 * but not in a nested left-to-right text.
 */
import { render } from "@testing-library/react";
import { Platform } from "react-native";
import { Text } from "./text";

test("on Android each line of a text begins at the right, whatever its first letter", () => {
  jest.replaceProperty(Platform, "OS", "android");
  const { container } = render(
    <Text>
      {"iPhone 13 قاب\nPDF"} {3}
      <Text style={{ writingDirection: "ltr" }}>AB-12</Text>
    </Text>,
  );
  expect(container.textContent).toBe("\u200fiPhone 13 قاب\n\u200fPDF 3AB-12");
  jest.restoreAllMocks();
});
