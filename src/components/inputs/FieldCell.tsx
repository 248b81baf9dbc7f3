import type { PropsWithChildren } from 'react';
import { Col } from '../Grid';

export type FieldCellProps = {
  /** Fields to a line. */
  xs?: number;
  /** False leaves the field outside a grid. */
  withGrid?: boolean;
};

export function FieldCell({ xs, withGrid = true, children }: PropsWithChildren<FieldCellProps>) {
  return withGrid ? <Col xs={xs}>{children}</Col> : children;
}
