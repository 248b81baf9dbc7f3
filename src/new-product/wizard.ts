// The wizard, and what begins a sale with an earlier one. Both know every insurer's product: together they are one file
// that a browser loads when it is first needed.
export { saleAgain } from './prefill/again';
export { default } from './start/CreateNewProductScreen';
