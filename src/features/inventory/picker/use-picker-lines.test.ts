import { act, renderHook } from "@testing-library/react";
import { usePickerLines } from "./use-picker-lines";

test("a notice that would cover typing shows once the keyboard closes, but not after further typing", () => {
  jest.useFakeTimers();
  const { result, rerender } = renderHook(
    ({ isNoticeInWay }) =>
      usePickerLines({
        branchId: 1,
        items: [],
        onItemsChange: () => {},
        requiresUnitPrice: false,
        defaultUnitPriceOf: () => "",
        isNoticeInWay,
      }),
    { initialProps: { isNoticeInWay: true } },
  );
  const isShown = (isNoticeInWay: boolean) => {
    rerender({ isNoticeInWay });
    return result.current.recent !== null;
  };
  act(() =>
    result.current.add({ id: 10, product: { id: 1, name: "قابلمه" } }, { quantity: 6, unitPrice: "" }),
  );
  expect(isShown(true)).toBe(false);
  act(() => jest.advanceTimersByTime(400));
  expect(isShown(false)).toBe(true);
  expect(isShown(true)).toBe(false);
  act(() => jest.advanceTimersByTime(2000));
  expect(isShown(false)).toBe(false);
  jest.useRealTimers();
});
