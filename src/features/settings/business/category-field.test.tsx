/*
 * Checks how the category field switches between chips and text when the catalog is empty, with a
 * small parent that holds the value as the real form does.
 */
import { fireEvent, render, screen } from "@testing-library/react";
import { useState } from "react";
import { queryClient } from "@/core/query-client";
import { businessProfileKeys } from "@/records/business";
import { InApp } from "../../../../test/mount-hook";
import { CategoryField } from "./category-field";

function Form() {
  const [value, setValue] = useState("پوشاک");
  return (
    <CategoryField
      accessibilityLabel="دسته‌بندی"
      value={value}
      onChangeText={setValue}
      invalid={false}
      readOnly={false}
    />
  );
}

test("if there are no categories to choose from, the saved one is a chip, and another can be typed", () => {
  // An empty list in the cache is a loaded catalog without entries, not a pending one.
  queryClient.setQueryData(businessProfileKeys.categoryCatalog(), []);
  render(<Form />, { wrapper: InApp });
  // Pressing the chosen chip clears the value, which brings up the text field.
  fireEvent.click(screen.getByRole("radio", { name: "پوشاک" }));
  fireEvent.change(screen.getByRole("textbox"), { target: { value: "ک" } });
  // Without the typed flag, this first letter would already have become a chip.
  expect(screen.getByRole<HTMLInputElement>("textbox").value).toBe("ک");
});
