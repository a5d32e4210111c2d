import { proposedAmount, splitPayment } from "./balance-payment";

// Balances may have fractions of a unit, but payments are whole units. So the nearest whole amount settles a balance,
// and only what exceeds the balance rounded up is `excess`.
test.each([
  { remaining: 100.2, entered: 100, amount: 100, excess: 0, isShort: false },
  { remaining: 100.7, entered: 101, amount: 101, excess: 0, isShort: false },
  { remaining: 100.2, entered: 150, amount: 101, excess: 49, isShort: false },
  { remaining: 100, entered: 60, amount: 60, excess: 0, isShort: true },
  { remaining: 0.4, entered: 0, amount: 0, excess: 0, isShort: false },
])("$entered toward $remaining", ({ remaining, entered, ...expected }) => {
  expect(splitPayment(entered, remaining)).toEqual(expected);
});

test("what is proposed settles the balance", () => {
  for (const remaining of [0, 0.5, 0.6, 100.2, 100.5, 100.7]) {
    expect(splitPayment(proposedAmount(remaining), remaining)).toMatchObject({ excess: 0, isShort: false });
  }
});
