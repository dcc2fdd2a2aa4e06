/** What an option gives, as the player sees it: `await showBenefit(host, holder, 'large', benefit, { size: 'LARGE', viewType: 'FULL' })`. */
export { saleParts, showBenefit, showSale } from './benefit.ts';
export { extraBenefitsOf } from './box.ts';
export { ExtraBenefits } from './events.ts';
export { loadExtraBenefits, showExtraBenefits, useExtraBenefitsBox } from './extra-benefits.ts';
export { benefitTexts, pageTimerText } from './texts.ts';
