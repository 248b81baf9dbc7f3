/**
 * The settings of a build, described in README.md. The bundler replaces each `process.env` variable below with its
 * value, but only if the variable is written out in full. Anybody can read these values in the web app, so they must
 * not be secret. The key that encrypts the phone's data is therefore in `store.ts`, which isn't part of the web app.
 */
export const settings = {
  /**
   * For development only: the URL of a server that replaces the Amazon Cognito user pool. May be a path, such as
   * "/pool/".
   */
  poolEndpoint: process.env.EXPO_PUBLIC_KESTRAVA_POOL_ENDPOINT ?? '',
  replayKey: process.env.EXPO_PUBLIC_KESTRAVA_REPLAY_KEY ?? '',
  replayUrl: process.env.EXPO_PUBLIC_KESTRAVA_REPLAY_URL ?? '',
  playStoreId: process.env.EXPO_PUBLIC_KESTRAVA_PLAY_STORE_ID ?? '',
  appStoreId: process.env.EXPO_PUBLIC_KESTRAVA_APP_STORE_ID ?? '',
  /** URLs of public look-up pages, which the profile page links to. */
  rcaLookup: process.env.EXPO_PUBLIC_KESTRAVA_RCA_LOOKUP ?? '',
  claimsLookup: process.env.EXPO_PUBLIC_KESTRAVA_CLAIMS_LOOKUP ?? '',
  vignetteLookup: process.env.EXPO_PUBLIC_KESTRAVA_VIGNETTE_LOOKUP ?? '',
  inspectionLookup: process.env.EXPO_PUBLIC_KESTRAVA_INSPECTION_LOOKUP ?? '',
  /** The public list of buildings whose seismic risk was assessed. */
  assessedBuildings: process.env.EXPO_PUBLIC_KESTRAVA_ASSESSED_BUILDINGS ?? '',
  /** Contact for assistants who can't be paid their commission because they have no contract. */
  contractsEmail: process.env.EXPO_PUBLIC_KESTRAVA_CONTRACTS_EMAIL ?? '',
  contractsPhone: process.env.EXPO_PUBLIC_KESTRAVA_CONTRACTS_PHONE ?? '',
  /**
   * Email address of the underwriters at the insurer Signal Iduna. They must approve cancellation insurance for short
   * trips, and need the travel contract for this.
   */
  underwritingEmail: process.env.EXPO_PUBLIC_KESTRAVA_UNDERWRITING_EMAIL ?? '',
};
