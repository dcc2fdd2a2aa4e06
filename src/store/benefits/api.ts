/** What an option gives, as the player sees it: `await showBenefit(host, holder, 'large', benefit, { size: 'LARGE', viewType: 'FULL' })`. */
export { loadBenefitResources, loadSideBenefitResources, saleParts, showBenefit, showSale } from './benefit.ts';
export { extraBenefitsOf } from './box.ts';
export { ExtraBenefits } from './events.ts';
export { showExtraBenefits, useExtraBenefitsBox } from './extra-benefits.ts';
export { benefitTexts, pageTimerText, wasAmount } from './texts.ts';
