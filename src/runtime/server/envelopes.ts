import { Category, logger } from '../log.ts';
import { int, lenient, must, reader, text } from '../record.ts';

const log = logger('Envelopes', Category.NETWORK);

/** What an answer brings: the payload, and an error code that is 0 when all went well. */
export interface Answer {
  readonly payload: unknown;
  readonly code: number;
}
export type Body = Readonly<Record<string, unknown>>;

const code = { code: int };
const codeOf = (body: unknown) => reader(code)(body).code;

/** Some services write the code under one name, some under the other. */
const serviceCode = (body: Body) => {
  const service = reader({ ...code, errorCode: int })(body['service']);
  return service.errorCode || service.code;
};

const Reason = lenient({ errorDescription: text, error_desc: text });

/** Why a service has said no, wherever it has written that. */
export function reasonIn(body: Body): string {
  const service = Reason(body['service']);
  return service?.errorDescription || service?.error_desc || (lenient(text)(body['errorDescription']) ?? '');
}

/** A response without a code has gone well; an answer with neither is none. */
const main = ({ response, errorCode }: Body): Answer => ({
  payload: response,
  code: (response === undefined ? must(int) : int)(errorCode, 'errorCode'),
});
const simple = (body: Body): Answer => ({ payload: body, code: int(body['errorCode']) });

/** A coupon may have a "code" of its own, which is no error code. */
function coupon(body: Body): Answer {
  try {
    const code = codeOf(body);
    if (code) return { payload: undefined, code };
  } catch (error) {
    log.info('Unexpected error occured.', error);
  }
  return { payload: body, code: 0 };
}

/** The services wrap their answers in different ways. */
export const envelopes = {
  COMMON: (body) => ({ payload: body['data'], code: codeOf(body['error']) }),
  MAIN: main,
  SIMPLE: simple,
  CLIENT_API: (body) => ({ payload: body['data'], code: serviceCode(body) }),
  COUPON: coupon,
  COMPOSITE: (body) => {
    const code = lenient(int)(body['resultCode'], 'resultCode');
    if (code) return { payload: body['result'], code };
    return body['response'] === undefined ? simple(body) : main(body);
  },
} satisfies Record<string, (body: Body) => Answer>;
export type Envelope = keyof typeof envelopes;
