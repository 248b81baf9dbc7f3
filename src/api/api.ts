import { agencyService } from './services/agency';
import { auditService } from './services/audit';
import { bankService } from './services/bank';
import { birthdayService } from './services/birthday';
import { brokerService } from './services/broker';
import { configurationService } from './services/configuration';
import { envVarsService } from './services/envVars';
import { exchangeService } from './services/exchange';
import { sessionService } from './services/session';
import { statisticsService } from './services/statistics';
import { userService } from './services/user';

const parts = {
  configurationService,
  envVarsService,
  brokerService,
  bankService,
  sessionService,
  userService,
  agencyService,
  auditService,
  statisticsService,
  birthdayService,
  exchangeService,
};

/** The service set: every backend operation, by the name of its domain. */
export type ApiParts = typeof parts;

/** The services hold nothing, so everybody shares them. The client knows the address in force. */
export const getApiParts = (): ApiParts => parts;
