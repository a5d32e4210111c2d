import { act, render, screen } from "@testing-library/react";
import { HeroUINativeProvider } from "heroui-native";
import type { ComponentProps } from "react";
import { BackHandler, TextInput } from "react-native";
import { SafeAreaProvider } from "react-native-safe-area-context";
import { AppSheet } from "@/ui/sheet/app-sheet";
import { PickerSheet } from "./picker-sheet";

type SheetProps = ComponentProps<typeof AppSheet>;
const PICKER = { title: "", snapPoints: [200], snapIndex: 0, onSnap: () => {} };

test.each([
  ["a sheet", AppSheet],
  ["a picker sheet", (props: SheetProps) => <PickerSheet {...PICKER} {...props} />],
])("%s that opens closes the keyboard, which would cover it", (_, Sheet) => {
  // In browsers, this function only logs an error.
  jest.spyOn(BackHandler, "addEventListener").mockReturnValue({ remove: () => {} });
  const page = (isOpen: boolean) => (
    <SafeAreaProvider>
      <HeroUINativeProvider config={{ devInfo: { stylingPrinciples: false } }}>
        <TextInput />
        <Sheet isOpen={isOpen} onClose={() => {}}>
          {null}
        </Sheet>
      </HeroUINativeProvider>
    </SafeAreaProvider>
  );
  const { rerender } = render(page(false));
  const field = screen.getByRole("textbox");
  act(() => field.focus());
  expect(document.activeElement).toBe(field);
  rerender(page(true));
  expect(document.activeElement).not.toBe(field);
});
