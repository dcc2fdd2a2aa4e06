import { oneLog } from './log.ts';

export interface Outcome {
  /** 0: no answer came. */
  readonly status: number;
  readonly response: string;
  readonly isTimeout: boolean;
}

/** JSON text, also where the server wants it to look like a form: such requests need no question to another origin first. */
export function bodyOf(params: unknown): string {
  if (typeof params === 'string') return params;
  try {
    return JSON.stringify(params) ?? '{}';
  } catch (error) {
    oneLog('The body of a request cannot be written', error);
    return '{}';
  }
}

/** One request, without a retry. `done` hears its outcome once, whatever happens. */
export function send(url: string, method: string, body: string, isJson: boolean, done?: (outcome: Outcome) => void): void {
  const request = new XMLHttpRequest();
  let isTimeout = false;
  const end = () => done?.({ status: isTimeout ? 0 : request.status, response: request.responseText || '', isTimeout });
  try {
    request.open(method, url, true);
    request.ontimeout = () => (isTimeout = true);
    request.onloadend = end;
    request.setRequestHeader('Content-type', isJson ? 'application/json' : 'application/x-www-form-urlencoded');
    request.send(body);
  } catch (error) {
    oneLog('A request cannot be sent', error);
    request.onloadend = null;
    end();
  }
}
