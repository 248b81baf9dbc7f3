// The pool's half of the password proof: SRP-6a on the 3072-bit group of RFC 5054.
// It shares no code with the app's half, so that one mistake can't stand on both sides.
import { createHash, createHmac, randomBytes, timingSafeEqual } from 'node:crypto';

const PRIME = BigInt(
  `0x${[
    'FFFFFFFFFFFFFFFFC90FDAA22168C234C4C6628B80DC1CD129024E088A67CC74',
    '020BBEA63B139B22514A08798E3404DDEF9519B3CD3A431B302B0A6DF25F1437',
    '4FE1356D6D51C245E485B576625E7EC6F44C42E9A637ED6B0BFF5CB6F406B7ED',
    'EE386BFB5A899FA5AE9F24117C4B1FE649286651ECE45B3DC2007CB8A163BF05',
    '98DA48361C55D39A69163FA8FD24CF5F83655D23DCA3AD961C62F356208552BB',
    '9ED529077096966D670C354E4ABC9804F1746C08CA18217C32905E462E36CE3B',
    'E39E772C180E86039B2783A2EC07A28FB5C55DF06F4C52C9DE2BCBF695581718',
    '3995497CEA956AE515D2261898FA051015728E5A8AAAC42DAD33170D04507A33',
    'A85521ABDF1CBA64ECFB850458DBEF0A8AEA71575D060C7DB3970F85A6E1E4C7',
    'ABF5AE8CDB0933D71E8C94E04A25619DCEE3D2261AD2EE6BF12FFA06D98A0864',
    'D87602733EC86A64521F2B18177B200CBBE117577A615D6C770988C0BAD946E2',
    '08E24FA074E5AB3143DB5BFCE0FD108E4B82D120A93AD2CAFFFFFFFFFFFFFFFF',
  ].join('')}`,
);
const GENERATOR = 2n;
const MULTIPLIER = toNumber(hash(toBytes(PRIME), toBytes(GENERATOR)));

/** What the pool keeps of a password. */
export type Verifier = { salt: bigint; verifier: bigint };
/** A proof that was opened and waits for the client's signature. */
export type OpenProof = { clientPublic: bigint; serverPublic: bigint; serverSecret: bigint; secretBlock: Buffer };
export type ClientProof = { secretBlock?: string; time?: string; signature?: string };

type Bytes = Buffer | string;

function toNumber(bytes: Buffer): bigint {
  return BigInt(`0x${bytes.toString('hex') || '0'}`);
}

/** Big-endian, with a zero byte in front when the first bit is set: both sides must hash the same bytes. */
function toBytes(number: bigint): Buffer {
  const digits = number.toString(16);
  const even = digits.length % 2 ? `0${digits}` : digits;
  return Buffer.from(/^[89a-f]/.test(even) ? `00${even}` : even, 'hex');
}

function hash(...parts: Bytes[]): Buffer {
  const sum = createHash('sha256');
  for (const part of parts) sum.update(part);
  return sum.digest();
}

function seal(key: Buffer, ...parts: Bytes[]): Buffer {
  const sum = createHmac('sha256', key);
  for (const part of parts) sum.update(part);
  return sum.digest();
}

function power(base: bigint, exponent: bigint): bigint {
  let result = 1n;
  let square = base % PRIME;
  for (let rest = exponent; rest > 0n; rest >>= 1n) {
    if (rest & 1n) result = (result * square) % PRIME;
    square = (square * square) % PRIME;
  }
  return result;
}

export function makeVerifier(poolName: string, userId: string, password: string): Verifier {
  const salt = toNumber(randomBytes(16));
  const secret = toNumber(hash(toBytes(salt), hash(`${poolName}${userId}:${password}`)));
  return { salt, verifier: power(GENERATOR, secret) };
}

/** `undefined` for a client number with which anyone would pass. */
export function openProof({ verifier }: Verifier, clientNumber: string): OpenProof | undefined {
  if (!/^[0-9a-f]+$/i.test(clientNumber)) return undefined;
  const clientPublic = BigInt(`0x${clientNumber}`);
  if (clientPublic % PRIME === 0n) return undefined;
  const serverSecret = toNumber(randomBytes(32));
  const serverPublic = (MULTIPLIER * verifier + power(GENERATOR, serverSecret)) % PRIME;
  return { clientPublic, serverPublic, serverSecret, secretBlock: randomBytes(700) };
}

export function proofHolds(
  poolName: string,
  userId: string,
  { verifier }: Verifier,
  proof: OpenProof,
  claim: ClientProof,
): boolean {
  const scramble = toNumber(hash(toBytes(proof.clientPublic), toBytes(proof.serverPublic)));
  const shared = power(proof.clientPublic * power(verifier, scramble), proof.serverSecret);
  const root = seal(toBytes(scramble), toBytes(shared));
  const key = seal(root, 'Caldera Derived Key', Buffer.of(1)).subarray(0, 16);
  const expected = seal(key, poolName, userId, proof.secretBlock, claim.time ?? '');
  const given = Buffer.from(claim.signature ?? '', 'base64');
  const sameBlock = claim.secretBlock === proof.secretBlock.toString('base64');
  return sameBlock && given.length === expected.length && timingSafeEqual(expected, given);
}
