import { type QueryClient, useMutation, useQuery, useQueryClient } from "@tanstack/react-query";
import { useMemo } from "react";
import { api } from "@/core/http/api";
import { attentionKeys, storeGuideKeys } from "@/core/http/query-keys";
import { readReply } from "@/core/http/reply";
import { amount, anything, list, oneOf, record, text } from "@/core/http/shape";
import { refreshed } from "@/core/refreshed";
import {
  isPaymentMethodType,
  type PaymentMethodAvailabilitySettings,
  type PaymentMethodType,
  resolveActivePaymentMethodTypes,
} from "@/domain/payments/payment-methods";
import {
  mergePaymentAvailability,
  type PaymentAvailabilityEdits,
  resolvePaymentMethodLabel,
} from "./availability";
import { usePaymentOwner } from "./use-payment-owner";

export type PaymentMethod = {
  id: number;
  name: string;
  /** A `PaymentMethodType`, or another type that `useAvailablePaymentMethods` leaves out, such as "CUSTOMER_CREDIT". */
  type: string;
  active: boolean;
  needsConfiguration?: boolean;
  /** For a gateway, an object with its `provider`; for bank transfers, one with the shop's `cardNumberMasked`. */
  panelDetails?: unknown;
  moneyAccount?: { id: number; name: string } | null;
};

export type AvailablePaymentMethod = { id: number; name: string; type: PaymentMethodType; label: string };

/** The stored configuration of a gateway. It never contains the secrets; `secretState` tells which are stored. */
export type GatewayConfig = { provider?: string; secretState?: Record<string, boolean> } & Record<
  string,
  unknown
>;

export const paymentMethodKeys = {
  all: ["payment-methods"] as const,
  list: ["payment-methods", "list"] as const,
  availability: ["payment-methods", "availability"] as const,
};

const LOAD_FAILED = "دریافت روش‌های پرداخت انجام نشد";
const SETTINGS_FAILED = "دریافت تنظیمات روش‌های پرداخت انجام نشد";

const readMethod = record<PaymentMethod>({ id: amount, type: text });
const readAvailability = record<PaymentMethodAvailabilitySettings>({
  panel: record(),
  pos: record(),
  storefront: record(),
  labels: record(),
  icons: record(),
});

export const fetchPaymentMethods = async () =>
  readReply(await api.v0["payment-methods"].get(), LOAD_FAILED, list(readMethod)).payload;

export const usePaymentMethods = () =>
  useQuery({ queryKey: paymentMethodKeys.list, queryFn: fetchPaymentMethods });

const availabilityRequest = api.v0.settings["payment-methods"];

export const fetchPaymentAvailability = async () =>
  readReply(await availabilityRequest.get(), SETTINGS_FAILED, readAvailability).payload;

export function usePaymentMethodAvailability() {
  return useQuery({ queryKey: paymentMethodKeys.availability, queryFn: fetchPaymentAvailability });
}

/** The payment methods that this app's payment screens may offer. */
export function useAvailablePaymentMethods() {
  const list = usePaymentMethods();
  const availability = usePaymentMethodAvailability();
  const methods = useMemo(
    () => offeredMethods(list.data ?? [], availability.data),
    [list.data, availability.data],
  );
  return {
    methods,
    isLoading: list.isLoading || availability.isLoading,
    error: list.error ?? availability.error,
  };
}

/** Until the settings have loaded, every working method is offered, because a sale must not wait for the settings. */
function offeredMethods(
  methods: readonly PaymentMethod[],
  settings: PaymentMethodAvailabilitySettings | undefined,
): AvailablePaymentMethod[] {
  const offered = settings && resolveActivePaymentMethodTypes(settings, "mobile");
  return methods.flatMap(({ id, name, type, active, needsConfiguration }) => {
    const isOffered = isPaymentMethodType(type) && (!offered || offered.includes(type));
    if (!isOffered || !active || needsConfiguration) return [];
    return { id, name, type, label: resolvePaymentMethodLabel(type, name) };
  });
}

/** Also refreshes what the home page shows about the shop's setup, since that depends on the payment methods. */
const refreshPaymentSettings = (client: QueryClient) =>
  refreshed(
    [paymentMethodKeys.all, attentionKeys.attention(), storeGuideKeys.setup()].map((queryKey) =>
      client.invalidateQueries({ queryKey }),
    ),
  );

export function useSavePaymentAvailability() {
  const client = useQueryClient();
  const owner = usePaymentOwner();
  return useMutation({
    mutationFn: async (edits: PaymentAvailabilityEdits) => {
      owner.assertCurrent();
      const present = await fetchPaymentAvailability();
      owner.assertCurrent();
      const merged = mergePaymentAvailability(present, edits);
      const result = await availabilityRequest.put(merged);
      const saved = readReply(result, "ذخیره روش‌های پرداخت انجام نشد", readAvailability).payload;
      owner.assertCurrent();
      client.setQueryData(paymentMethodKeys.availability, saved);
      return saved;
    },
    onSuccess: () => (owner.isCurrent() ? refreshPaymentSettings(client) : undefined),
  });
}

const readGateway = record<{ id: number; type: "GATEWAY"; config: GatewayConfig }>({
  type: oneOf(["GATEWAY"]),
  config: record<GatewayConfig>(),
});

/**
 * Fetches the configuration whenever the gateway's settings sheet opens, and caches it only until the settings screen
 * closes.
 */
export function useEditableGatewayConfig(methodId: number, enabled: boolean) {
  const owner = usePaymentOwner();
  const { businessId, adminId } = owner;
  return useQuery({
    queryKey: [...paymentMethodKeys.all, "gateway-config", businessId, adminId, methodId],
    queryFn: async () => {
      owner.assertCurrent();
      const result = await api.v0["payment-methods"]({ methodId }).config.get();
      const { payload: method } = readReply(result, "دریافت تنظیمات درگاه انجام نشد", readGateway);
      owner.assertCurrent();
      if (method.id !== methodId) throw new Error("تنظیمات درگاه معتبر نیست");
      return method.config;
    },
    enabled: enabled && businessId !== null && adminId !== null,
    staleTime: 0,
    gcTime: 0,
    // Users switch to other apps to copy a key: a refetch must not interrupt them when they return.
    refetchOnWindowFocus: false,
    refetchOnReconnect: false,
  });
}

type MethodChange = { id: number; active: boolean; config?: Record<string, unknown> };

export function useUpdatePaymentSettingsMethod() {
  const client = useQueryClient();
  const owner = usePaymentOwner();
  return useMutation({
    mutationFn: async ({ id, ...change }: MethodChange) => {
      owner.assertCurrent();
      const result = await api.v0["payment-methods"]({ id }).patch(change);
      const { payload } = readReply(result, "ذخیره روش پرداخت انجام نشد", anything);
      owner.assertCurrent();
      return payload;
    },
    onSuccess: () => (owner.isCurrent() ? refreshPaymentSettings(client) : undefined),
    // The mutation's variables may contain secrets: do not keep them in the cache.
    gcTime: 0,
  });
}
