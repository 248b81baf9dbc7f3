// What assistants and the back office ask of each other.
import type { Paths } from '../domain';
import { filterRows, type Names } from '../search';
import { day } from '../seeding';
import type { Seed } from '../store';

export type Ticket = {
  id: number;
  title: string;
  description: string;
  author: string;
  authorId: number;
  createdById: number;
  assignedTo: string | null;
  assignedToId: number | null;
  issueType: 'ACTION_NEEDED' | 'INFO_BANNER' | 'PINNED_INFO_BANNER';
  ticketStatus: 'OPEN' | 'ASSIGNED' | 'RESOLVED' | 'CLOSED';
  createdDate: string;
  updatedDate: string;
};

declare module '../store' {
  interface Tables {
    tickets: Ticket[];
  }
}

const SUBJECTS: [Ticket['ticketStatus'], string, string][] = [
  ['OPEN', 'Modificare poliță', 'Vă rog să corectați numărul de înmatriculare.'],
  ['ASSIGNED', 'Documente client', 'Clientul a trimis din nou cartea de identitate.'],
  ['CLOSED', 'Verificare ofertă', 'Oferta nu apare în raport.'],
];

export const seed: Seed<'tickets'> = {
  tickets: ({ users }) => {
    const author = users[0];
    const helper = users[1];
    return SUBJECTS.map(([ticketStatus, title, description], index) => ({
      id: index + 1,
      title,
      description,
      author: author.fullName,
      authorId: author.id,
      createdById: author.id,
      assignedTo: ticketStatus === 'OPEN' ? null : helper.fullName,
      assignedToId: ticketStatus === 'OPEN' ? null : helper.id,
      issueType: 'ACTION_NEEDED',
      ticketStatus,
      createdDate: day(-index - 1, '10:15:00'),
      updatedDate: day(-index, '09:00:00'),
    }));
  },
};

const names: Names<Ticket> = {
  'auditorDetails.ownedBy.id': (ticket) => ticket.authorId,
  'assignedTo.id': (ticket) => ticket.assignedToId,
};

export const paths: Paths = ({ on, store }) => {
  on('POST', 'ticketsCount', ({ body }) => filterRows(store.tickets, body.filters, names).length);
};
