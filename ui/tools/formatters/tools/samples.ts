export const JSON_TOOL_SAMPLE = JSON.stringify(
  {
    openapi: '3.0.3',
    info: { title: 'Partner Orders API', version: '1.0.0' },
    paths: {
      '/orders': {
        post: { summary: 'Create order', responses: { 201: { description: 'Created' } } },
      },
    },
  },
  null,
  2,
)

export const SQL_TOOL_SAMPLE = `select o.id, o.order_no, c.name as customer_name, sum(oi.quantity * oi.unit_price) as total_amount
from orders o
join customers c on c.id = o.customer_id
join order_items oi on oi.order_id = o.id
where o.status = 'paid' and o.created_at >= now() - interval '30 days'
group by o.id, o.order_no, c.name
order by total_amount desc;`
