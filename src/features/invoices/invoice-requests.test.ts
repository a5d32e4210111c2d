import { act, waitFor } from "@testing-library/react";
import { NETWORK_ERROR_MESSAGE } from "@/core/errors";
import { queryClient } from "@/core/query-client";
import { useBusinessStore } from "@/core/session/business-store";
import { Toast } from "@/ui/toast";
import { invoicesOf } from "../../../local-service/invoices";
import { mountHook } from "../../../test/mount-hook";
import { startService } from "../../../test/service";
import {
  useCancelInvoice,
  useCreateInvoice,
  useDeleteInvoice,
  useInvoice,
  useInvoiceList,
  useInvoiceShareLink,
  useIssueInvoice,
} from "./api";
import { getInvoiceImageSource } from "./sending/invoice-image-source";
import { shareInvoiceFile } from "./sending/share-invoice-file";
import { requestInvoiceVoiceLines } from "./voice-lines";

let app: ReturnType<typeof startService>;
let toast: jest.SpyInstance;

beforeEach(async () => {
  // The query client is shared by the whole module, so invoices cached by one test would otherwise
  // show up in the next.
  queryClient.clear();
  app = startService();
  await app.signIn("owner");
  toast = jest.spyOn(Toast, "show").mockReturnValue("");
  // `spyOn` returns the existing spy if there is one, together with the calls of earlier tests.
  toast.mockClear();
});

/** Replaces the reply to the next request, whichever that is. */
function answer(body: unknown, status = 200) {
  // Kept so that the replacement can put it back before it replies; the request after that one is
  // handled as usual again.
  const send = globalThis.fetch;
  globalThis.fetch = async () => {
    globalThis.fetch = send;
    // A string stands for an HTML page, such as a gateway's error page; other bodies are sent as
    // JSON.
    const isText = typeof body === "string";
    const type = isText ? "text/html" : "application/json";
    return new Response(isText ? body : JSON.stringify(body), { status, headers: { "content-type": type } });
  };
}

test("the list sends its filters as texts, and a reply without a payload is an empty list", async () => {
  const list = mountHook(() => useInvoiceList({ status: ["DRAFT", "ISSUED"], search: "" }));
  await waitFor(() => expect(list.current.data?.length).toBeGreaterThan(0));
  // The two statuses are joined by a comma, encoded as %2C, and the empty search is left out.
  expect(app.calls()).toContain("GET /v0/invoices?status=DRAFT%2CISSUED&limit=50&offset=0");

  answer({ success: true, payload: null });
  const empty = mountHook(() => useInvoiceList({ kind: ["PROFORMA"] }));
  await waitFor(() => expect(empty.current).toMatchObject({ data: [], hasNextPage: false }));
});

test("a change shows in list and details before the toast; a refused one changes nothing", async () => {
  const invoice = mountHook(() => useInvoice(7));
  await waitFor(() => expect(invoice.current.data?.status).toBe("ISSUED"));
  const cancel = mountHook(useCancelInvoice);
  // Records the cached status at the moment of each toast, which shows whether the cache was
  // updated first.
  const statusAtToast: unknown[] = [];
  toast.mockImplementation(() => {
    statusAtToast.push(queryClient.getQueryData<{ status: string }>(["invoices", "detail", 7])?.status);
    return "";
  });
  await act(() => cancel.current.mutateAsync(7));
  // The service refuses this second attempt because the invoice is already cancelled; the cached
  // status has to stay as it is.
  await act(() => cancel.current.mutateAsync(7).catch(() => {}));
  expect(statusAtToast).toEqual(["CANCELLED", "CANCELLED"]);
  expect(toast.mock.calls.map(([{ type, text2 }]) => [type, text2])).toEqual([
    ["success", "فاکتور باطل شد"],
    ["error", "وضعیت فاکتور این کار را اجازه نمی‌دهد"],
  ]);
});

test("a draft that a colleague has changed is issued only once the user has seen it", async () => {
  const draft = invoicesOf(app.service.at("naroon")).find(({ status }) => status === "DRAFT");
  if (!draft) throw new Error("the sample shop has no draft");
  const invoice = mountHook(() => useInvoice(draft.id));
  await waitFor(() => expect(invoice.current.isSuccess).toBe(true));
  const issue = mountHook(useIssueInvoice);
  // Reads the cached invoice at the moment of the press, so the second press sends the refetched
  // version as `seen`.
  const press = () => issue.current.mutateAsync({ id: draft.id, seen: invoice.current.data }).catch(() => {});
  // Changes the service's record behind the app's back: the cache still holds the old quantity, so
  // the first press has to fail.
  draft.items[0].quantity = 50;
  await act(press);
  expect(draft.status).toBe("DRAFT");
  // The refusal itself must bring in the new quantity; nothing else here asks for it.
  await waitFor(() => expect(invoice.current.data?.items[0].quantity).toBe(50));
  await act(press);
  expect(draft.status).toBe("ISSUED");
});

test("a draft is issued in no other shop that is chosen while the app still looks at it", async () => {
  const invoice = mountHook(() => useInvoice(8));
  await waitFor(() => expect(invoice.current.data?.status).toBe("DRAFT"));
  const issue = mountHook(useIssueInvoice);
  const before = app.sent.length;
  // Delays the reply for this invoice, which leaves time to change the shop while the request is
  // under way.
  app.service.next("/v0/invoices/8", { slow: 500 });
  // Not awaited, since the shop has to change before this settles.
  const pressed = issue.current.mutateAsync({ id: 8, seen: invoice.current.data });
  // Without this wait, the shop could change before the first request leaves, and the test would
  // miss the case it is about.
  await waitFor(() => expect(app.sent.length).toBeGreaterThan(before));
  useBusinessStore.setState({ currentBusinessId: "yas" });
  await act(() => expect(pressed).rejects.toThrow("کسب‌وکار تغییر کرده است"));
  expect(app.calls()).not.toContain("POST /v0/invoices/8/issue");
});

test("what a colleague has cancelled or deleted first shows in the list; the deleted draft is no error", async () => {
  const list = mountHook(() => useInvoiceList());
  const listed = (id: number) => list.current.data?.find((one) => one.id === id)?.status;
  await waitFor(() => expect([listed(7), listed(8)]).toEqual(["ISSUED", "DRAFT"]));
  for (const invoice of invoicesOf(app.service.at("naroon"))) {
    if (invoice.id === 7) invoice.status = "CANCELLED";
    // With another id, draft 8 can no longer be found, just as if it had been deleted.
    if (invoice.id === 8) invoice.id = 800;
  }
  const cancel = mountHook(useCancelInvoice);
  await act(() => cancel.current.mutateAsync(7).catch(() => {}));
  // The refused cancellation alone has to refresh the list, so draft 8 is gone before anyone tries
  // to delete it.
  await waitFor(() => expect([listed(7), listed(8)]).toEqual(["CANCELLED", undefined]));
  const remove = mountHook(useDeleteInvoice);
  // Has no `catch`, unlike the cancellation above: a rejection would fail the test.
  await act(() => remove.current.mutateAsync(8));
  expect(toast.mock.calls.map(([{ type }]) => type)).toEqual(["error", "success"]);
});

test("an invoice whose reply was lost is issued once; a draft takes what was written since", async () => {
  const item = { name: "نصب", quantity: 1, unitPrice: 900, taxRatePercent: 0 };
  const input = { kind: "INVOICE", paymentType: "CASH", discountType: null, discountValue: 0 } as const;
  const made = () => invoicesOf(app.service.at("naroon"));
  const before = made().length;
  // Round 0 issues the invoice and round 1 saves a draft. Each round may add one invoice although
  // it saves twice, so the expected count is `before + 1`, then `before + 2`.
  for (const [round, issue] of [true, false].entries()) {
    const create = mountHook(useCreateInvoice);
    const save = (unitPrice: number) =>
      create.current.mutateAsync({ ...input, issue, items: [{ ...item, unitPrice }] });
    // The service handles this request, but its reply never arrives, so the app cannot know that
    // the invoice exists.
    app.service.next("/v0/invoices", { method: "POST", lost: true });
    await act(() => save(900).catch(() => {}));
    const { payload, message } = await act(() => save(800));
    expect(made()).toHaveLength(before + round + 1);
    // The issued invoice keeps the 900 of the first attempt, and a message comes with it. The
    // draft takes the 800 of the second attempt without a message.
    expect([payload.status, payload.total, message !== ""]).toEqual(
      issue ? ["ISSUED", 900, true] : ["DRAFT", 800, false],
    );
  }
});

test.each([
  [{ success: false, message: "پیوند آماده نشد" }, "پیوند آماده نشد"],
  [{ success: true }, "خطا در ایجاد لینک فاکتور"],
  [{ success: false, payload: { shareUrl: "x" } }, "خطا در ایجاد لینک فاکتور"],
  [{ success: false, message: "Internal Server Error" }, "خطا در ایجاد لینک فاکتور"],
  ["<html>", "خطا در ایجاد لینک فاکتور"],
])("a link is refused by %j", async (reply, text2) => {
  // The service's own message is shown only in the first case. A missing link, a link in a failed
  // reply, a bare "Internal Server Error" and an HTML page all lead to the general text.
  const link = mountHook(useInvoiceShareLink);
  answer(reply);
  await act(() => link.current.mutateAsync({ id: 7 }).catch(() => {}));
  expect(toast).toHaveBeenCalledWith({ type: "error", text1: "خطا", text2 });
});

test("a file is the service's bytes or its reason", async () => {
  // Puts the type and a size check into the address, so that the expected `uri` proves both: a PDF
  // of more than 400 bytes.
  URL.createObjectURL = jest.fn((file: Blob) => `blob:${file.type}:${file.size > 400}`);
  await expect(shareInvoiceFile({ invoiceId: 7 })).resolves.toEqual({
    uri: "blob:application/pdf:true",
    shared: false,
  });
  answer("<html>", 502);
  await expect(shareInvoiceFile({ invoiceId: 7 })).rejects.toThrow("ساخت PDF فاکتور ناموفق بود");
  // This reply has status 200, so the status alone does not tell a file from a refusal.
  answer({ message: "اعتبار تمام شده است" });
  await expect(shareInvoiceFile({ invoiceId: 7 })).rejects.toThrow("اعتبار تمام شده است");
  // If the connection breaks during a download, phones return the truncated file without an error.
  globalThis.fetch = async () => new Response("%PDF-1.4", { headers: { "content-length": "5000" } });
  // The body has 8 bytes where the header promises 5000.
  await expect(shareInvoiceFile({ invoiceId: 7 })).rejects.toThrow(NETWORK_ERROR_MESSAGE);
  // The second argument ends up as `v` in the address, with its colons encoded as %3A.
  const source = await getInvoiceImageSource(7, "2026-12-23T10:00:00Z-1");
  expect(source?.uri).toMatch(/\/v0\/invoices\/7\/jpeg\?v=2026-12-23T10%3A00%3A00Z-1$/);
});

test.each([
  ["file:///rec.MP3?x=1", /^invoice-voice-[0-9]+\.mp3$/, "audio/mpeg"],
  ["file:///recording", /\.m4a$/, "audio/m4a"],
])("the recording %s is sent as what it is, and a refusal says why", async (voiceUri, name, type) => {
  // The first recording shows that the query is dropped and the extension put in lower case; the
  // second has no extension and is sent as m4a.
  let file: File | undefined;
  globalThis.fetch = async (_, init) => {
    // Requests without form data read the recording itself; the one with form data is the upload.
    if (!(init?.body instanceof FormData)) return new Response("sound");
    file = init.body.get("voiceFile") as File;
    // The blank `error` must be passed over in favor of `message`, even with status 500.
    return Response.json({ error: " ", message: "صدا واضح نیست" }, { status: 500 });
  };
  await expect(requestInvoiceVoiceLines(voiceUri)).rejects.toThrow("صدا واضح نیست");
  expect([file?.name, file?.type]).toEqual([expect.stringMatching(name), type]);
});
