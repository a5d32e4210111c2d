// Amounts are integers in the smallest currency unit. Invalid arguments are programming errors, so they throw.

export function requireInteger(name: string, value: number): void {
  if (!Number.isSafeInteger(value)) throw new RangeError(`${name} must be a safe integer, received ${value}`);
}

export function requireNonNegative(name: string, value: number): void {
  requireInteger(name, value);
  if (value < 0) throw new RangeError(`${name} must be >= 0, received ${value}`);
}

export function requirePositive(name: string, value: number): void {
  requireInteger(name, value);
  if (value <= 0) throw new RangeError(`${name} must be > 0, received ${value}`);
}

export function requireRate(name: string, value: number): void {
  if (!(Number.isFinite(value) && value >= 0))
    throw new RangeError(`${name} must be a finite number >= 0, received ${value}`);
}

/** Rounds halves away from zero: -2.5 becomes -3, where `Math.round` returns -2. */
export function toInteger(value: number): number {
  if (!Number.isFinite(value)) throw new RangeError(`cannot round a non-finite value: ${value}`);
  return withSignOf(value, Math.round(Math.abs(value)));
}

export function roundDivide(numerator: number, denominator: number): number {
  requireInteger("numerator", numerator);
  requirePositive("denominator", denominator);
  const magnitude = Math.abs(numerator);
  const rest = magnitude % denominator;
  const quotient = (magnitude - rest) / denominator;
  return withSignOf(numerator, 2 * rest >= denominator ? quotient + 1 : quotient);
}

export function roundTo(amount: number, step: number, mode: "down" | "up" | "nearest" = "nearest"): number {
  requireInteger("amount", amount);
  requirePositive("step", step);
  const remainder = amount % step;
  if (remainder === 0) return amount;
  const above = remainder < 0 ? remainder + step : remainder;
  const down = amount - above;
  const goesUp =
    mode === "up" || (mode === "nearest" && (amount >= 0 ? above >= step - above : above > step - above));
  return goesUp ? down + step : down;
}

export function balanceSides(net: number): { debit: number; credit: number } {
  requireInteger("net", net);
  return net >= 0 ? { debit: net, credit: 0 } : { debit: 0, credit: -net };
}

function withSignOf(value: number, magnitude: number): number {
  return value < 0 && magnitude > 0 ? -magnitude : magnitude;
}
