export { default } from '../../bidSettlement'
