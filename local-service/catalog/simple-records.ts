import type { PermissionKey } from "@/domain/access/permissions";
import { type App, type Ctx, can } from "../context";
import { type Body, bodyOf, invalid, notFound, ok, refuse } from "../reply";
import { nextId } from "./records";

interface SimpleRecords<T extends { id: number }> {
  path: string;
  /** The name of this kind of record in messages, such as "واحد" (unit). */
  title: string;
  list(c: Ctx): T[];
  /** The record as clients see it. */
  show?(c: Ctx, record: T): unknown;
  /** Returns the fields of a new or changed record, or an error message if they are invalid. */
  read(c: Ctx, body: Body, old: T | undefined): Omit<T, "id"> | string;
  /** Why the record cannot be deleted, or undefined if it can. */
  inUse?(c: Ctx, record: T): string | undefined;
  mayEdit: PermissionKey;
  mayDelete: PermissionKey;
}

/** Adds the routes to list, read, create, change and delete a kind of record that needs no other logic. */
export function simpleRecords<T extends { id: number }>(app: App, kind: SimpleRecords<T>) {
  const { path, title, show = (_c, record) => record } = kind;
  const find = (c: Ctx) => kind.list(c).find((one) => one.id === Number(c.req.param("id")));

  app.get(path, (c) =>
    ok(
      c,
      kind.list(c).map((one) => show(c, one)),
    ),
  );

  app.get(`${path}/:id`, (c) => {
    const record = find(c);
    return record ? ok(c, show(c, record)) : notFound(c, title);
  });

  app.post(path, can(kind.mayEdit), async (c) => {
    const fields = kind.read(c, await bodyOf(c), undefined);
    if (typeof fields === "string") return invalid(c, fields);
    const record = { ...fields, id: nextId(kind.list(c)) } as T;
    kind.list(c).push(record);
    return ok(c, show(c, record), `${title} ثبت شد`, 201);
  });

  app.patch(`${path}/:id`, can(kind.mayEdit), async (c) => {
    const record = find(c);
    if (!record) return notFound(c, title);
    const fields = kind.read(c, await bodyOf(c), record);
    if (typeof fields === "string") return invalid(c, fields);
    return ok(c, show(c, Object.assign(record, fields)), `${title} ویرایش شد`);
  });

  app.delete(`${path}/:id`, can(kind.mayDelete), (c) => {
    const record = find(c);
    if (!record) return notFound(c, title);
    const reason = kind.inUse?.(c, record);
    if (reason) return refuse(c, 409, "IN_USE", reason);
    const list = kind.list(c);
    list.splice(list.indexOf(record), 1);
    return ok(c, null, `${title} حذف شد`);
  });
}
