/** For screens that do more than `buy` of `../api.ts`: prices, their own popups, the results of a purchase. */
export { type Payment } from './payment.ts';
export { paymentService } from './payment-service.ts';
export { showFailurePopup, showOnItsWay, showSuccessPopup } from './popups.ts';
export { loadPrices, priceOf, priceWithSign } from './prices.ts';
export { buyWithSecondCurrencyLegacy, showLateReceipts } from './purchase-flow.ts';
export * from './results.ts';
export { showPaymentSettings } from './settings.ts';
export { makeUWPStubPurchase } from './transactions.ts';
