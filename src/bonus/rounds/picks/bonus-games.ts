import { type BonusGameEntry, editions } from '../../api.ts';

export default [
  { types: editions('HauntedWindows', '_mfe'), assets: 'RoundHaunted', load: () => import('./haunted.ts') },
  { types: editions('LadybirdMeadow', '_mfe'), assets: 'RoundFlowers', load: () => import('./flowers.ts') },
  { types: editions('SafeRooms', '_mfe'), assets: 'RoundSafes', load: () => import('./safes.ts') },
  { types: editions('BreakfastCourses', '_mfe'), assets: 'RoundBreakfast', load: () => import('./breakfast.ts') },
  { types: editions('HotelRooms', '_mfe'), assets: 'RoundHotel', load: () => import('./hotel.ts') },
] satisfies BonusGameEntry[];
