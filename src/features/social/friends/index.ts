import { feature } from '../../../framework/feature.ts';
import { updateFriendsCache } from './api.ts';

export default feature({ always: [updateFriendsCache] });
