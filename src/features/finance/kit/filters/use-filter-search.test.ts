/*
 * Checks that the filter search waits for a pause before it reports text, and that it follows the
 * screen's `value`, on fake timers so that a pause can be measured to the millisecond. `mount`
 * plays the screen but does not feed `onChange` back by itself: a test hands over the new `value`
 * through `screenSays`.
 */
import { act, renderHook } from "@testing-library/react";
import { useFilterSearch } from "./use-filter-search";

beforeEach(() => {
  jest.useFakeTimers();
});
afterEach(() => {
  jest.useRealTimers();
});

const mount = (value = "") => {
  const onChange = jest.fn();
  const view = renderHook((props) => useFilterSearch(props), { initialProps: { value, onChange } });
  return {
    onChange,
    // A function, because each render replaces `result.current`; a stored copy would keep old text
    // and old callbacks.
    search: () => view.result.current,
    screenSays: (next: string) => view.rerender({ value: next, onChange }),
  };
};

test("the screen hears the last text once the typing pauses", () => {
  const { onChange, search, screenSays } = mount();
  act(() => search().open());
  act(() => search().setInput("عل"));
  act(() => jest.advanceTimersByTime(250));
  act(() => search().setInput("علی"));
  // The second text restarted the 300 ms, so at 299 ms nothing is sent, although 549 ms have
  // passed since the first.
  act(() => jest.advanceTimersByTime(299));
  expect(onChange).not.toHaveBeenCalled();
  act(() => jest.advanceTimersByTime(1));
  expect(onChange.mock.calls).toEqual([["علی"]]);

  // The screen now passes the reported text back as `value`, which must not overwrite what was typed since.
  act(() => search().setInput("علیر"));
  screenSays("علی");
  expect(search().input).toBe("علیر");
});

test("clearing tells the screen at once and drops what was about to be sent", () => {
  const { onChange, search, screenSays } = mount("علی");
  expect(search().isOpen).toBe(true);
  act(() => search().setInput("علیرضا"));
  act(() => search().close());
  screenSays("");
  // A timer that survived `close` would fire here and add a second call with the longer text.
  act(() => jest.runAllTimers());
  expect(onChange.mock.calls).toEqual([[""]]);
  expect(search()).toMatchObject({ input: "", isOpen: false });
});

test("a search that the screen changes by itself is taken over", () => {
  const { onChange, search, screenSays } = mount();
  screenSays("چک");
  expect(search()).toMatchObject({ input: "چک", isOpen: true });
  screenSays("");
  expect(search()).toMatchObject({ input: "", isOpen: true });
  act(() => jest.runAllTimers());
  expect(onChange).not.toHaveBeenCalled();
});
