import { Service } from '../service';

/** Assistants are users: what concerns them stands in the user service. */
export class AssistantService extends Service {}

export const assistantService = new AssistantService();
