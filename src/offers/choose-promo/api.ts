import type { UserAction } from '../../framework/user-actions.ts';
import { request, topic } from '../../runtime/bus.ts';

export const ChoosePromo = topic('GB.ChoosePromo', { open: request<{ message: UserAction }>('OpenChoosePromo') });
