import type { Birthday } from '../records/users';
import { Service } from '../service';

export class BirthdaysService extends Service {
  getClientBirthDaysFO = this.search<Birthday>('reportClientBirthDaysFO');
  getUserBirthDaysBO = this.search<Birthday>('reportUserBirthDaysBO');
}

export const birthdayService = new BirthdaysService();
