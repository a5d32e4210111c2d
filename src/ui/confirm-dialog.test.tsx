import { act, fireEvent, render, renderHook, screen } from "@testing-library/react";
import { HeroUINativeProvider } from "heroui-native";
import { useState } from "react";
import { SafeAreaProvider } from "react-native-safe-area-context";
import { ConfirmDialog } from "./confirm-dialog";
import { useSubmitOnce } from "./form/use-submit-once";

function DeleteScreen({ report }: { report: (event: string) => void }) {
  const [open, setOpen] = useState(true);
  return (
    <ConfirmDialog
      open={open}
      onOpenChange={(next) => {
        report(next ? "open" : "close");
        setOpen(next);
      }}
      title="این محصول حذف شود؟"
      onConfirm={() => report("confirm")}
    />
  );
}

test("a second press while the dialog closes does not confirm twice", () => {
  const events: string[] = [];
  render(
    <SafeAreaProvider>
      <HeroUINativeProvider config={{ devInfo: { stylingPrinciples: false } }}>
        <DeleteScreen report={(event) => events.push(event)} />
      </HeroUINativeProvider>
    </SafeAreaProvider>,
  );
  const confirm = screen.getByLabelText("بله");
  act(() => {
    confirm.click();
    confirm.click();
  });
  fireEvent.click(confirm);
  expect(events).toEqual(["close", "confirm"]);
});

test("one submission runs at a time, and a failed one frees the form", async () => {
  const failures: unknown[] = [];
  const requests: { resolve: (saved: string) => void; reject: (error: Error) => void }[] = [];
  const { result } = renderHook(() =>
    useSubmitOnce(() => new Promise<string>((resolve, reject) => requests.push({ resolve, reject })), {
      onError: (error) => failures.push(error),
    }),
  );
  const { submit } = result.current;
  const offline = new Error("offline");

  await act(async () => {
    const first = submit();
    expect(await submit()).toBeUndefined();
    requests[0].reject(offline);
    await expect(first).rejects.toBe(offline);
  });
  expect(failures).toEqual([offline]);
  expect(result.current.isSubmitting).toBe(false);

  await act(async () => {
    const second = submit();
    requests[1].resolve("saved");
    expect(await second).toBe("saved");
  });
  expect(requests).toHaveLength(2);
});
