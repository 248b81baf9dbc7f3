import { Service } from '../service';

/** Empty, because assistants are users and their operations are in `UserService`. */
export class AssistantService extends Service {}

export const assistantService = new AssistantService();
