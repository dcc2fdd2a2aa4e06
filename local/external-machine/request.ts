import { RequestError, type RetryPolicy, serverErrors, withRetries } from '../../src/machine/external/toolkit/retry.ts';

/** Stands for an answer that has not come, or not as a whole. */
const unanswered = 504;

/** Asks again when the server is in trouble or the network is gone for a moment. */
export const request = <T>(
  address: string,
  read: (answer: Response) => Promise<T>,
  { policies = [serverErrors()], ...init }: RequestInit & { readonly policies?: readonly RetryPolicy[] } = {},
): Promise<T> =>
  withRetries(async () => {
    try {
      return await read(await fetch(address, init));
    } catch (error) {
      throw error instanceof RequestError ? error : Object.assign(new RequestError(unanswered), { cause: error });
    }
  }, policies);
