import { defineRectification } from '../../rectification'

export default defineRectification('quality', '质量整改通知')
