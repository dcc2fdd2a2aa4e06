import {
  anything,
  byKey,
  type Field,
  type Form,
  int,
  lenient,
  list,
  maybe,
  must,
  num,
  type Of,
  reader,
  text,
} from '../../runtime/record.ts';
import { get, post, server } from '../../runtime/server.ts';
import { Sku } from '../rewards/sku.ts';

export const apiVersions = { V_3: '3', V_2_1: '2.1' } as const;
export const CHOSEN_PAYMENT_METHOD_ID = '100';

/** With these the server says that it won't sell: not at all, or not to this player. */
export const createRefusals = { accepted: [-1, -6, -14, -16, -706, -201], restricting: [-14, -16, -706] };

const TransactionInfo = {
  transactionTicket: text,
  userId: text,
  transactionSourceTypeId: maybe(int),
  purchaseSpecificInfo: { paymentQuantity: num },
  paymentPageTypeId: int,
  cost: num,
  srPoints: int,
  /** Of the main item. */
  skuId: int,
  paymentPageAttributeId: int,
  paymentOptionId: int,
  paymentPageId: int,
};
const AdditionalInfo = {
  rewards: list(Sku),
  clubPoints: int,
  clubV2Points: int,
  clanPoints: int,
  cityBuildingPoints: int,
  cardTypeId: int,
};

/** The verdict stands even where its details can't be read. */
const orEmpty =
  <F extends Form>(form: F): Field<Of<F>> =>
  (raw, at) =>
    lenient(form)(raw, at) ?? reader(form)({}, at);

const readInfo = orEmpty(TransactionInfo);
const Status = { status: text, message: text, transactionInfo: readInfo, additionalInfo: orEmpty(AdditionalInfo) };
export type TransactionStatus = Of<typeof Status>;
/** Some servers write the fields of `transactionInfo` right beside the status. */
export const TransactionStatus: Field<TransactionStatus> = (raw, at) => {
  const answer = reader(Status)(raw, at);
  return (raw as Partial<TransactionStatus> | undefined)?.transactionInfo ? answer : { ...answer, transactionInfo: readInfo(raw, at) };
};

/** These fields, and whichever others the caller adds. */
const andMore =
  <F extends Form>(form: F): Field<Of<F> & Record<string, unknown>> =>
  (raw, at) => ({ ...byKey(anything)(raw, at), ...(reader(form)(raw, at) as Of<F> & object) });

const ticketed = { apiVersion: text, transactionTicket: must(text) };
const Update = andMore({
  apiVersion: text,
  recovery: text,
  paymentMethodId: must(text),
  paymentTypeId: text,
  transactionTicket: maybe(text),
});
/** The server delivers a purchase once, however often it hears of it. */
const verifying = { isForm: true, isRepeatable: true, timeoutMs: 30_000 };

export const PaymentServer = server(
  'stage_data:infrastructure_server_path',
  {
    create: post(
      'public/paymentservice/transaction/createTransaction.do',
      andMore({ apiVersion: text, paymentPageId: text, paymentOptionId: text, pageAttributeId: text, transactionSourceTypeId: text }),
      { transactionTicket: text },
      { timeoutMs: verifying.timeoutMs },
    ),
    update: post('public/paymentservice/transaction/updateTransaction.do', Update, TransactionStatus, verifying),
    status: post('public/paymentservice/transaction/getTransactionStatus.do', ticketed, TransactionStatus, {
      isRepeatable: true,
      timeoutMs: verifying.timeoutMs,
    }),
    cancel: post(
      'public/paymentservice/transaction/cancelTransaction.do',
      { ...ticketed, clientCancelReasonId: text },
      { status: text },
      verifying,
    ),
  },
  'CLIENT_API',
);

export const PaymentProviderServer = server(
  'stage_data:base_server_path',
  { update: post('payment-providers/public/{providerId}/transaction/update', Update, TransactionStatus, verifying) },
  'CLIENT_API',
);

/** Takes the price from one of the player's own balances. */
export const InternalPaymentServer = server(
  'stage_data:ips_server_path',
  {
    update: post('v2/transaction/update', { transactionTicket: must(text) }, TransactionStatus, {
      isInQuery: true,
      isRepeatable: true,
      expectsNonSuccess: true,
      timeoutMs: verifying.timeoutMs,
    }),
  },
  'CLIENT_API',
);

export const WindowsStoreServer = server(
  'stage_data:reachability_host_name',
  {
    stubPurchase: post('/purchase', { mobileProductName: maybe(text) }, { receipt: text }, { isInQuery: true, isRepeatable: true }),
    clientToken: get('/public/access-token', {}, { accessToken: must(text) }, { ids: 'none', isRepeatable: false }),
    update: post(
      '/public/transaction/update',
      { storeIdKey: must(text), productStoreId: must(text), transactionTicket: maybe(text), purchaseApiStoreIdKey: maybe(text) },
      TransactionStatus,
      { ids: 'none' },
    ),
  },
  'SIMPLE',
);
