/** Resolves like the operation, or rejects after `ms`. The operation is not aborted. */
export function withTimeout<T>(
  operation: PromiseLike<T>,
  ms: number,
  makeError: () => Error,
): Promise<T> {
  let timer: ReturnType<typeof setTimeout>;
  const timeout = new Promise<never>((_, reject) => {
    timer = setTimeout(() => reject(makeError()), ms);
  });
  return Promise.race([operation, timeout]).finally(() => clearTimeout(timer));
}
