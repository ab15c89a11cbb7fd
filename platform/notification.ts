import { EventEmitter } from 'node:events'
export class Notification extends EventEmitter {
  static isSupported() {
    return false
  }
  show() {}
  close() {}
}
