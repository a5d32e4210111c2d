import { fireEvent, render, screen } from "@testing-library/react";
import { QuantityInput } from "./line-fields";

test("a key that the keyboard reports after the text does not replace the text", () => {
  const onChange = jest.fn();
  render(<QuantityInput value="1" onChange={onChange} />);
  const input = screen.getByRole("textbox");
  fireEvent.change(input, { target: { value: "11" } });
  fireEvent.keyDown(input, { key: "1" });
  expect(onChange.mock.calls).toEqual([["11"]]);
});
