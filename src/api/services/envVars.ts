import type { Id } from '../client';
import type { EnvVar } from '../records/settings';
import { Service } from '../service';

export class EnvVarsService extends Service {
  getEnvVarsFO = this.search<EnvVar>('getEnvVarsFO');
  getEnvVarsBO = this.search<EnvVar>('getEnvVarsBO');
  addEnvVarBO = (variable: EnvVar): Promise<EnvVar> => this.post('addEnvVarBO', { body: variable });
  updateEnvVarBO = (variable: EnvVar): Promise<EnvVar> => this.put('updateEnvVarBO', { body: variable });
  deleteEnvVarBO = (envVarId: Id) => this.execute('DELETE', 'deleteEnvVarBO', { path: { envVarId } });
}

export const envVarsService = new EnvVarsService();
