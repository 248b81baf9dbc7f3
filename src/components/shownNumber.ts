/** What a bar or a slider shows for a number that is none. */
export const shownNumber = (value?: number | null) => (value && value !== Number.POSITIVE_INFINITY ? value : 0);
