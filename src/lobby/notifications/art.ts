import { art, icon } from '../../../assets/package.ts';

export default art('Notification', { pictures: { ace: icon('joker', 108), crown: icon('crown', 108) } });
