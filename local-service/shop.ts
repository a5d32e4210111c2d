import { randomUUID } from "node:crypto";
import {
  type Business,
  type Membership,
  type Person,
  sampleBusinesses,
  sampleMemberships,
  samplePeople,
} from "./sample/people";

export interface Session {
  token: string;
  personId: number;
  businessId: string | null;
  expiresAt: number;
}

export interface Challenge {
  id: string;
  mobile: string;
  expiresAt: number;
}

/** A signed-in client that is connected to the WebSocket. */
export interface SocketClient {
  session: Session;
  /** The URL with which the client connected. The URLs of files sent to the client have the same host. */
  address: string;
  send(frame: object): void;
}

export interface Shop {
  people: Person[];
  businesses: Business[];
  memberships: Membership[];
  sessions: Map<string, Session>;
  challenges: Map<string, Challenge>;
  /** How long a code sent by SMS is valid. */
  codeLifetimeMs: number;
  /** The records of each feature by "feature:business id", or by a name alone if all businesses share them. */
  kept: Map<string, unknown>;
  clients: Set<SocketClient>;
}

/** The business whose records are read or changed: `c.var` in a route, `service.at(businessId)` in a test. */
export interface Place {
  shop: Shop;
  business: Business;
}

const SESSION_LIFETIME_MS = 30 * 86_400_000;

function freshRecords() {
  return {
    people: samplePeople(),
    businesses: sampleBusinesses(),
    memberships: sampleMemberships(),
    sessions: new Map(),
    challenges: new Map(),
    codeLifetimeMs: 120_000,
    kept: new Map(),
  };
}

export const createShop = (): Shop => ({ ...freshRecords(), clients: new Set() });

/** Resets all records in place, because the routes keep a reference to this object. */
export const resetShop = (shop: Shop) => Object.assign(shop, freshRecords());

/**
 * Declares records that a feature stores for each business. They are created by `sample` when first read. Example:
 * `const invoices = records("invoices", sampleInvoices)`, then `invoices(c.var)` in a route.
 */
export function records<T>(feature: string, sample: (place: Place) => T) {
  return (place: Place): T => {
    const key = `${feature}:${place.business.id}`;
    if (!place.shop.kept.has(key)) place.shop.kept.set(key, sample(place));
    return place.shop.kept.get(key) as T;
  };
}

export function openSession(shop: Shop, personId: number, businessId: string | null): Session {
  const session = {
    token: `t-${personId}-${randomUUID()}`,
    personId,
    businessId,
    expiresAt: Date.now() + SESSION_LIFETIME_MS,
  };
  shop.sessions.set(session.token, session);
  return session;
}

export function liveSession(shop: Shop, token: string): Session | null {
  const session = shop.sessions.get(token);
  return session && session.expiresAt > Date.now() ? session : null;
}
