import { type HttpResponse, HttpResponseContentReadError } from './messages.ts';

/** Reads a body, or says which form of it can't be had. */
export async function readContent<T>(response: HttpResponse, form: string, read: () => T | Promise<T>): Promise<T> {
  try {
    return await read();
  } catch (error) {
    throw new HttpResponseContentReadError(`Unable to read the content (${form}) of the response.`, response, error);
  }
}
