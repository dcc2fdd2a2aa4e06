import { art, icon } from '../../../assets/package.ts';

export default art('MachineSidePanel', {
  pictures: {
    features: icon('joystick', 96),
    missions: icon('bullseye', 96),
    offers: icon('label', 96),
    gifts: icon('wrapped-gift', 96),
    clan: icon('shield', 96),
    slots: icon('slot-machine', 96),
  },
});
