/*
 * Builds a multipart form from the source and the form's context, posts it with the auth headers
 * and returns the payload of the reply. The steps run in order, so an unusable source throws
 * before headers are fetched or anything is sent. `useFormMagic` wraps the same call as a mutation
 * for components.
 */
import { useMutation } from "@tanstack/react-query";
import { NetworkRequestError } from "@/core/errors";
import { asResult } from "@/core/http/api";
import { getAuthHeaders } from "@/core/http/authorized-fetch";
import { fetchReply } from "@/core/http/fetch-reply";
import { appendFile } from "@/core/http/file-part";
import { readReply } from "@/core/http/reply";
import { API_URL } from "@/core/http/server-address";
import { record } from "@/core/http/shape";
import { voiceFile } from "@/media/sound/voice-file";
import type { FormMagicResult } from "./reply";
import type { FormMagicSource } from "./source";
import { FORM_MAGIC_LIMITS, type FormMagicTarget } from "./targets";

/**
 * 90 seconds, for reading a recording or several photos.
 */
const TIMEOUT_MS = 90_000;
export const FORM_MAGIC_FAILED = "پر کردن فرم انجام نشد";

export interface FormMagicRequest {
  source: FormMagicSource;
  /** What the service has to know about the form, such as its branch. */
  context: Record<string, unknown>;
  signal: AbortSignal;
}

/**
 * The target is used as the last path segment: "expense" gives `/v0/form-magic/expense`.
 */
export const formMagicPath = (target: FormMagicTarget) => `/v0/form-magic/${target}`;

/**
 * Sends a voice note or photos to be read. If the request fails, the error has a message for the user, unless the
 * request was cancelled.
 */
export async function requestFormMagic<Target extends FormMagicTarget>(
  target: Target,
  { source, context, signal }: FormMagicRequest,
): Promise<FormMagicResult<Target>> {
  const form = new FormData();
  await appendSource(form, source);
  form.append(FORM_MAGIC_LIMITS.contextField, JSON.stringify(context));
  const headers = await getAuthHeaders();
  const result = await send(formMagicPath(target), { method: "POST", headers, body: form, signal });
  return readReply(result, FORM_MAGIC_FAILED, record<FormMagicResult<Target>>()).payload;
}

/**
 * The target is fixed per hook, while source, context and signal come with each call to the
 * mutation.
 */
export function useFormMagic<Target extends FormMagicTarget>(target: Target) {
  return useMutation({ mutationFn: (request: FormMagicRequest) => requestFormMagic(target, request) });
}

/**
 * Throws a message for the user if the recording has a blank address or there are no photos.
 * Photos beyond `maxImages` are dropped without an error.
 */
async function appendSource(form: FormData, source: FormMagicSource) {
  if (source.kind === "VOICE") {
    const uri = source.uri.trim();
    if (!uri) throw new Error("فایل صوتی ضبط‌شده در دسترس نیست");
    await appendFile(form, FORM_MAGIC_LIMITS.voiceField, await voiceFile(uri, "form-magic"));
    return;
  }
  const pages = source.images.slice(0, FORM_MAGIC_LIMITS.maxImages);
  if (pages.length === 0) throw new Error("عکسی برای ارسال انتخاب نشده است");
  // Awaits one page at a time, so that pages sharing one field name are added in the order of the
  // photos.
  for (const { uri, mimeType: type, fileName: name } of pages) {
    await appendFile(form, FORM_MAGIC_LIMITS.imagesField, { uri, type, name });
  }
}

async function send(path: string, init: RequestInit) {
  try {
    return asResult(await fetchReply(`${API_URL}${path}`, init, TIMEOUT_MS));
  } catch (error) {
    // Other errors pass through unchanged, so callers can still recognise them. Network errors get
    // one text for a timeout and another for the rest.
    if (!(error instanceof NetworkRequestError)) throw error;
    throw new Error(
      error.kind === "timeout"
        ? "خواندن بیش از حد طول کشید. دوباره تلاش کنید."
        : "ارتباط با سرور برقرار نشد. اینترنت را بررسی کنید.",
    );
  }
}
