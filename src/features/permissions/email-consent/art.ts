import { art, icon } from '../../../../assets/package.ts';

export default art('EmailConsent', { pictures: { letter: icon('love-letter', 300) } });
