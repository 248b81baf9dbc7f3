import { formatDateTime } from '@/api/dates';
import type { FilterValue, SearchFilter } from '@/api/records/search';
import type { Choice } from './codes';
import { operatorLabels } from './draft';

const yesOrNo = (value: unknown) => (String(value) === 'true' || value === 1 ? 'Da' : 'Nu');

function labelOf(value: FilterValue | undefined, { field_type }: SearchFilter, options: Choice[]): string {
  const option = options.find((one) => String(one.value) === String(value));
  if (option) return option.label;
  return field_type === 'BOOLEAN' ? yesOrNo(value) : String(value ?? '');
}

const valuesInWords = (filter: SearchFilter, options: Choice[]): string =>
  (filter.values ?? [filter.value]).map((value) => labelOf(value, filter, options)).join(', ');

/** Returns the filter's value as text, for the filter's badge. `options` contains the labels of the values. */
export function getFormattedFilterValue(filter: SearchFilter | undefined, options: Choice[] = []): string {
  if (!filter) return '';
  const { operator, field_type, value, value_to } = filter;
  if (operator === 'NULL' || operator === 'NOT_NULL') return operatorLabels[operator];
  const negation = operator.startsWith('NOT_') ? `${operatorLabels[operator].toLowerCase()} ` : '';
  if (!value_to) return negation + valuesInWords(filter, options);
  return field_type === 'DATE'
    ? [value, value_to].map((date) => formatDateTime(String(date), 'DD.MM.YYYY')).join('-')
    : `${value} - ${value_to}`;
}

/** Describes a filter in words. An empty table shows this text for each active filter. */
export function filterInWords(filter: SearchFilter, options: Choice[] = []): string {
  const { operator, label, field_type, value, value_to } = filter;
  if (field_type === 'DATE' && value_to) {
    const [from, to] = [value, value_to].map((date) => formatDateTime(String(date), 'DD-MM-YYYY'));
    return `${label} de la ${from} până la ${to}`;
  }
  const comparison = `${label} ${operatorLabels[operator].toLowerCase()}`;
  if (operator === 'NULL' || operator === 'NOT_NULL') return comparison;
  return value_to ? `${comparison} ${value} și ${value_to}` : `${comparison} ${valuesInWords(filter, options)}`;
}

export function emptyTitle(filters: SearchFilter[]): string {
  if (!filters.length) return 'Nu există date';
  return `Nu există date care să corespundă filtrări${filters.length === 1 ? 'i' : 'lor'} curente:`;
}
