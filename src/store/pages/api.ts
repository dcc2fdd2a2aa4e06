/** What is for sale: `const page = await getPaymentPageByType(host, 'QUEST_BOOSTER')`. `../api.ts` buys it. */
export { monetizationDialogEvents, paymentPageAnalytics, paymentPageEvents } from './analytics.ts';
export { type Benefit, type SaleCombination, saleCombination, serializeBenefits } from './benefits.ts';
export * from './page.ts';
export {
  askForPaymentPage,
  askForPaymentPageById,
  getPaymentPageById,
  getPaymentPageByType,
  getPaymentPagesBatchByTypes,
} from './service.ts';
