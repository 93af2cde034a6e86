import { defineRectification } from '../../rectification'

export default defineRectification('safety', '安全整改通知')
