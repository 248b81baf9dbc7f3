import type { PropsWithChildren } from 'react';
import { Col } from '../Grid';
import { Locked } from '../Locked';

export type FieldCellProps = {
  /** Fields to a line. */
  xs?: number;
  /** False leaves the field outside a grid. */
  withGrid?: boolean;
};

type Props = PropsWithChildren<FieldCellProps> & { isLocked?: boolean };

export function FieldCell({ xs, withGrid = true, isLocked = false, children }: Props) {
  const field = <Locked value={isLocked}>{children}</Locked>;
  return withGrid ? <Col xs={xs}>{field}</Col> : field;
}
