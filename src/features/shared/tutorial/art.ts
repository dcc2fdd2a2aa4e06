import { art, icon } from '../../../../assets/package.ts';

export default art('Onboarding', {
  pictures: { 'slot-machine': icon('slot-machine', 128), trophy: icon('trophy', 128), 'wrapped-gift': icon('wrapped-gift', 128) },
});
