const FIXES = 'Rezolvare probleme aplicatie';
const STABILITY = 'Îmbunătățiri ale performanței si stabilității aplicației';

/** The release notes that the update alert shows, by version. */
export const versions: Record<string, string[]> = {
  '2.2.2': [FIXES, 'Bun asigurat obligatoriu pe polita manuala'],
  '2.2.3': [FIXES],
  '2.2.4': [],
  '2.2.5': [FIXES, 'Scadentar polita nou', 'Date editabile DRPCIV formular vehicul'],
  '2.2.6': [FIXES],
  '2.2.7': [FIXES, 'Numarul comenzii pe pagina de rezumat a politei', 'Trimite SMS pentru politele care expira'],
  '2.2.8': [FIXES],
  '2.2.9': ['Rezolvare eroare rapoarte'],
  '2.3.0': ['Produs nou: Răspundere Civilă', STABILITY],
  '2.3.1': ['Produs nou: Răspundere Civilă', STABILITY],
  '2.3.2': ['Meniu nou rapoarte', 'Tabel coduri depunere', STABILITY],
  '2.3.3': [
    'Tabel informări de plată pe detaliile poliței',
    'Tabel informări de plată pe rapoarte',
    'Tabel primele informării de plată pe rapoarte',
    'Căutare conducător auto dupa CNP',
    'Distribuie link de plată cu card online',
    STABILITY,
  ],
  '2.3.4': [STABILITY],
  '2.3.5': [STABILITY],
  '2.3.6': [STABILITY],
  '2.3.7': ['Adăugarea clientului în contactele telefonului', STABILITY],
  '2.3.8': [STABILITY],
  '2.3.9': ['Rapoarte Clienți', 'Raport prime intermediate', STABILITY],
  '2.4.0': ['Raport vehicule', STABILITY],
  '2.4.1': [STABILITY],
  '2.4.2': [STABILITY],
  '2.4.3': [STABILITY],
  '2.4.4': [STABILITY],
  '2.4.6': [STABILITY],
  '2.4.7': [STABILITY],
};

/** Compares each part of the versions as a number, because 2.10.0 is newer than 2.9.0. */
export function isNewer(version: string, installed: string): boolean {
  const [offered, present] = [version, installed].map((text) => text.split('.').map(Number));
  for (let part = 0; part < Math.max(offered.length, present.length); part++) {
    const difference = (offered[part] ?? 0) - (present[part] ?? 0);
    if (difference) return difference > 0;
  }
  return false;
}

export function updateMessage(version: string): string {
  const news = versions[version] ?? [];
  const newsList = news.length ? `:\n\n${news.map((line) => `• ${line}\n`).join('')}` : '.';
  return `Sunt disponibile funcționalități noi${newsList}\nVă rugăm să vă actualizați aplicația`;
}
