import { beforeEach, expect, it, vi } from 'vitest';
import { createSendingIds } from '#/core/sending-ids';
import { pay } from './payments';

const { rpc, invoke } = vi.hoisted(() => ({ rpc: vi.fn(), invoke: vi.fn() }));
vi.mock('#/core/client', () => ({ supabase: { rpc, functions: { invoke } } }));
vi.mock('expo-crypto', () => ({ randomUUID: () => crypto.randomUUID() }));

const request = {
  subject: { accountId: 'anna', pageId: null },
  purchase: { kind: 'plan', tier: 'PREMIUM' },
  method: 'MOBILE_MONEY',
  offer: { amount: 2000 },
} as const;
const payer = { phone: '+242066123456', network: 'FLEUVE_CG' };

const lost = { data: null, error: { message: 'TypeError: Failed to fetch' } };
const refused = { data: null, error: { message: 'ERR-PAY-009: trop de demandes' } };
const recorded = { data: { id: 'payment', status: 'PENDING' }, error: null };
const declined = { data: { id: 'payment', status: 'FAILED' }, error: null };

const keys = () => rpc.mock.calls.map(([, { p_idempotency_key }]) => p_idempotency_key);
let ids: ReturnType<typeof createSendingIds>;

beforeEach(() => {
  vi.resetAllMocks();
  ids = createSendingIds();
  invoke.mockResolvedValue({ data: { ok: true, provider: 'saspay' }, error: null });
});

it.each([
  ['a lost answer', lost, 1],
  ['a refusal', refused, 2],
])('after %s the next try makes %o', async (_, first, payments) => {
  rpc.mockResolvedValueOnce(first).mockResolvedValue(recorded);
  await expect(pay(ids, request, payer)).rejects.toThrow();
  expect(await pay(ids, request, payer)).toEqual({ id: 'payment', isReal: true });
  expect(new Set(keys()).size).toBe(payments);
});

it('an operator that did not answer is asked again for the same payment', async () => {
  rpc.mockResolvedValue(recorded);
  const reply = Response.json({ error: { message: 'ERR-NET-TIMEOUT: rien' } }, { status: 504 });
  invoke.mockResolvedValueOnce({ data: null, error: { context: reply } });
  await expect(pay(ids, request, payer)).rejects.toThrow('ERR-NET-TIMEOUT');
  await pay(ids, request, payer);
  expect(new Set(keys()).size).toBe(1);
});

it('what is offered otherwise by the time that it is sent again is recorded anew', async () => {
  rpc.mockResolvedValue(recorded);
  const message = "ERR-PAY-021: l'offre a changé entre-temps";
  const reply = Response.json({ error: { message } }, { status: 400 });
  invoke
    .mockResolvedValueOnce({ data: null, error: { context: new TypeError('Failed to fetch') } })
    .mockResolvedValueOnce({ data: null, error: { context: reply } });
  await expect(pay(ids, request, payer)).rejects.toThrow('Failed to fetch');
  await expect(pay(ids, request, payer)).rejects.toThrow('ERR-PAY-021');
  await pay(ids, request, payer);
  const [first, again, anew] = keys();
  expect([again === first, anew === first]).toEqual([true, false]);
});

it('what was paid before, or was declined after its answer was lost, is paid anew', async () => {
  rpc.mockResolvedValue(recorded);
  await pay(ids, request, payer);
  rpc.mockResolvedValueOnce(lost).mockResolvedValueOnce(declined);
  await expect(pay(ids, request, payer)).rejects.toThrow();
  await pay(ids, request, payer);
  expect(new Set(keys()).size).toBe(3);
});

it('a phone that still asks for the same purchase is waited for', async () => {
  rpc.mockResolvedValue(recorded);
  const reply = { ok: true, provider: 'saspay', paymentId: 'earlier' };
  invoke.mockResolvedValue({ data: reply, error: null });
  expect(await pay(ids, request, payer)).toEqual({ id: 'earlier', isReal: true });
});

it('without an operator nobody is prompted, and staff see one request', async () => {
  rpc.mockResolvedValue(recorded);
  expect(await pay(ids, request, { ...payer, network: null })).toMatchObject({ isReal: false });
  await pay(ids, request, { ...payer, network: null });
  expect(new Set(keys()).size).toBe(1);
  expect(invoke).not.toHaveBeenCalled();
});
