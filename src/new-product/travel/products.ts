import type { InsurerProduct } from '../insurerProduct';
import { allianzMultitravel, allianzVoiaj } from './allianzTravel';
import { allianzUnitTravel } from './allianzUnitTravel';
import { asiromTravel } from './asiromTravel';
import { colonnadeStorno, colonnadeTravel } from './colonnadeTravel';
import { euroinsTravel } from './euroinsTravel';
import { eurolifeTravel } from './eurolifeTravel';
import { garantaTravel } from './garantaTravel';
import { generaliTravel } from './generaliTravel';
import { groupamaTravel } from './groupamaTravel';
import { mondialStorno, mondialTravel } from './mondialTravel';
import { omniasigSafeTravel } from './omniasigSafeTravel';
import { signalIdunaStorno, signalIdunaTravel, signalIdunaTravelSupport } from './signalIdunaTravel';
import { uniqaTravel } from './uniqaTravel';

export const travelProducts: InsurerProduct[] = [
  omniasigSafeTravel,
  generaliTravel,
  groupamaTravel,
  asiromTravel,
  colonnadeTravel,
  colonnadeStorno,
  eurolifeTravel,
  allianzVoiaj,
  allianzMultitravel,
  allianzUnitTravel,
  signalIdunaTravel,
  signalIdunaTravelSupport,
  signalIdunaStorno,
  mondialTravel,
  mondialStorno,
  uniqaTravel,
  garantaTravel,
  euroinsTravel,
];
