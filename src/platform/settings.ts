/**
 * What a build is given from outside. Each name must stand written out in full: the bundler puts the value in its place.
 * README.md says what each one is for. Browsers are given all of this, so the key of a phone's store isn't here: it
 * stands in `store.ts`, which they don't load.
 */
export const settings = {
  /** Development alone: where the user pool answers, instead of Amazon's own address. May be a path of the page. */
  poolEndpoint: process.env.EXPO_PUBLIC_KESTRAVA_POOL_ENDPOINT ?? '',
  replayKey: process.env.EXPO_PUBLIC_KESTRAVA_REPLAY_KEY ?? '',
  replayUrl: process.env.EXPO_PUBLIC_KESTRAVA_REPLAY_URL ?? '',
  playStoreId: process.env.EXPO_PUBLIC_KESTRAVA_PLAY_STORE_ID ?? '',
  appStoreId: process.env.EXPO_PUBLIC_KESTRAVA_APP_STORE_ID ?? '',
  /** Public look-ups that the profile links to. */
  rcaLookup: process.env.EXPO_PUBLIC_KESTRAVA_RCA_LOOKUP ?? '',
  claimsLookup: process.env.EXPO_PUBLIC_KESTRAVA_CLAIMS_LOOKUP ?? '',
  vignetteLookup: process.env.EXPO_PUBLIC_KESTRAVA_VIGNETTE_LOOKUP ?? '',
  inspectionLookup: process.env.EXPO_PUBLIC_KESTRAVA_INSPECTION_LOOKUP ?? '',
  /** The public list of buildings whose seismic risk was assessed. */
  assessedBuildings: process.env.EXPO_PUBLIC_KESTRAVA_ASSESSED_BUILDINGS ?? '',
  /** Whom assistants without a contract turn to for their commission. */
  contractsEmail: process.env.EXPO_PUBLIC_KESTRAVA_CONTRACTS_EMAIL ?? '',
  contractsPhone: process.env.EXPO_PUBLIC_KESTRAVA_CONTRACTS_PHONE ?? '',
  /** Where Signal Iduna's underwriters look at contracts for a short storno. */
  underwritingEmail: process.env.EXPO_PUBLIC_KESTRAVA_UNDERWRITING_EMAIL ?? '',
};
