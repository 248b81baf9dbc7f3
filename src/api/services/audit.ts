import type { Id } from '../client';
import type { AuditEntry } from '../records/users';
import { Service } from '../service';

type Audited = { entityType: string; id: Id };

export class AuditService extends Service {
  getEntityAuditFO = ({ entityType, id }: Audited): Promise<AuditEntry[]> =>
    this.get('auditFO', { query: { entityType, entityId: id } });
  getEntityAuditBO = ({ entityType, id }: Audited): Promise<AuditEntry[]> =>
    this.get('auditBO', { query: { entityType, entityId: id } });
}

export const auditService = new AuditService();
