/*
 * Tests the suggestion mutation from the hook to the form data that goes out. `ask` starts the
 * test service, signs in, and then wraps `fetch` so that the sent fields are recorded while the
 * service still answers.
 */
import { QueryClientProvider } from "@tanstack/react-query";
import { act, renderHook } from "@testing-library/react";
import type { PropsWithChildren } from "react";
import { queryClient } from "@/core/query-client";
import { Toast } from "@/ui/toast";
import { startService } from "../../../../test/service";
import { type CategoryMagicInput, useCategoryMagicComplete } from "./category-magic";

const inApp = ({ children }: PropsWithChildren) => (
  <QueryClientProvider client={queryClient}>{children}</QueryClientProvider>
);

/**
 * Returns a failure as `reply` instead of throwing it, so a test can still look at `sent`
 * afterwards.
 */
async function ask(input: CategoryMagicInput) {
  const app = startService();
  await app.signIn("owner");
  // Taken after the sign-in, so the wrapper passes requests on to the `fetch` in place by then,
  // and nothing from the sign-in is recorded.
  const answer = globalThis.fetch;
  const sent: Record<string, unknown> = {};
  globalThis.fetch = async (url, init) => {
    if (String(url).startsWith("data:")) return new Response("voice");
    if (init?.body instanceof FormData) Object.assign(sent, Object.fromEntries(init.body));
    return answer(url, init);
  };
  const { result } = renderHook(useCategoryMagicComplete, { wrapper: inApp });
  const reply = await act(() => result.current.mutateAsync(input).catch((error: Error) => error));
  return { sent, reply };
}

test("the form's texts and the voice go to the server, nothing empty", async () => {
  // The blank name and the parent 0 must be missing from the request, and the slug must arrive
  // trimmed.
  const { sent, reply } = await ask({
    mode: "create",
    name: " ",
    slug: " cake ",
    parentId: 0,
    voiceUri: " data:note.CAF ",
  });
  // The file is checked on its own because its name contains digits that the test matches by
  // pattern.
  const { voiceFile, ...fields } = sent;
  expect(fields).toEqual({ mode: "create", slug: "cake" });
  expect(voiceFile).toMatchObject({
    type: "audio/x-caf",
    name: expect.stringMatching(/^category-magic-\d+\.caf$/),
  });
  expect(reply).toMatchObject({ payload: { name: "لوازم قنادی" } });
});

test("an empty voice address is told before anything is sent", async () => {
  const toast = jest.spyOn(Toast, "show").mockReturnValue("");
  const { sent } = await ask({ mode: "create", voiceUri: " " });
  // Stays empty because no form data has reached the wrapped `fetch`.
  expect(sent).toEqual({});
  expect(toast).toHaveBeenCalledWith({ type: "error", text1: "خطا", text2: "مسیر فایل صوتی معتبر نیست" });
});
