import { render } from "@testing-library/react";
import { Text } from "@/ui/text";
import { closeWindows } from "@/ui/windows";
import { PromptOverSheet } from "./quantity-prompt-sheet";

test("a push notification does not close the prompt over the picker", async () => {
  const onClose = jest.fn();
  render(
    <PromptOverSheet closeLabel="بستن" onClose={onClose} bottomPadding={0}>
      <Text>تعداد</Text>
    </PromptOverSheet>,
  );
  expect(await closeWindows()).toBe(false);
  expect(onClose).not.toHaveBeenCalled();
});
